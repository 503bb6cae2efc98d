import { type MouseEvent, type ReactNode, useRef } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { Strip } from "../../ui/components/Strip.tsx";
import { useBackCloses } from "../../ui/overlay/useLayer.ts";
import { useValue } from "../../ui/useNotifier.ts";
import { OpenTool } from "./OpenTool.tsx";
import styles from "./ToolBar.module.css";
import { ToolGrid } from "./ToolGrid.tsx";
import type { Toolbox } from "./toolbox.ts";
import { useFocusInBar } from "./useFocusInBar.ts";

interface ToolBarProps<E> {
	toolbox: Toolbox<E>;
	/** The buttons of the tools, or of groups of them. */
	children: ReactNode;
	/** All of its tools at one glance, where the bar folds some away. */
	overview?: ReactNode;
	/** Leads from a group to all groups. */
	onBack?: () => void;
	/** Explains the open tool. */
	help?: ReactNode;
}

/** The tools of an editor; the controls of the open one take their place. */
export function ToolBar<E>({
	toolbox,
	children,
	overview = children,
	onBack,
	help,
}: ToolBarProps<E>) {
	const open = useValue(toolbox.open);
	const group = useValue(toolbox.group);
	const tapped = useRef<Element>(null);
	const bar = useRef<HTMLDivElement>(null);
	useBackCloses(onBack !== undefined, () => onBack?.());
	useFocusInBar(bar, onBack !== undefined);

	/** The bar may have changed under the later ones of several quick taps. */
	const swallowSecondTap = (event: MouseEvent) => {
		const button = (event.target as Element).closest("button");
		if (event.detail > 1 && button !== tapped.current) event.stopPropagation();
		else tapped.current = button;
	};
	const back = onBack && (
		<IconButton icon="backMenu" label={appStrings.back} onClick={onBack} />
	);
	return (
		<div className={styles.place}>
			<div
				ref={bar}
				className={styles.bar}
				inert={open !== undefined}
				onClickCapture={swallowSecondTap}
			>
				{back}
				<Strip
					// Each group begins with its first tool, however far the bar was scrolled.
					key={group}
					label={appStrings.toolbar}
					selected={open?.name}
					className={styles.strip}
				>
					{children}
				</Strip>
			</div>
			<ToolGrid bar={bar}>
				{back}
				{overview}
			</ToolGrid>
			{open && (
				<OpenTool key={open.name} toolbox={toolbox} tool={open} help={help} />
			)}
		</div>
	);
}
