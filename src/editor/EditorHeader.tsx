import type { ReactNode } from "react";
import { appStrings } from "../l10n/appStrings.ts";
import { CreditsButton } from "../store/StoreButtons.tsx";
import { IconButton } from "../ui/components/IconButton.tsx";
import { layers } from "../ui/overlay/layerStack.ts";
import { useLayer } from "../ui/overlay/useLayer.ts";
import styles from "./EditorHeader.module.css";
import type { Toolbox } from "./tools/toolbox.ts";

interface EditorHeaderProps<E> {
	toolbox: Toolbox<E> | undefined;
	children?: ReactNode;
}

/**
 * The way out of the editor, and at the other end what there is to spend on its tools, and what
 * saves the film. Only an open tool closes first: the bar has its own way out of a group.
 */
export function EditorHeader<E>({ toolbox, children }: EditorHeaderProps<E>) {
	const editor = useLayer();
	return (
		<header className={styles.header}>
			<IconButton
				icon="back_arrow"
				// An open group of tools has a way back of its own.
				label={`${appStrings.back}: ${appStrings.home}`}
				onClick={() => layers.back(toolbox?.open.value ? undefined : editor)}
			/>
			<div className={styles.end}>
				<CreditsButton />
				{children}
			</div>
		</header>
	);
}
