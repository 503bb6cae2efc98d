import { type ReactNode, useEffect, useRef } from "react";
import { classNames } from "../../../ui/components/classNames.ts";
import { ToolIconButton } from "../../../ui/components/ToolIconButton.tsx";
import type { IconName } from "../../../ui/icons/drawings.ts";
import { Icon } from "../../../ui/icons/Icon.tsx";
import styles from "./ToolGroup.module.css";

interface ToolGroupProps {
	icon: IconName;
	isUnfolded: boolean;
	onToggle: () => void;
	/** The buttons of its tools. */
	children: ReactNode;
}

/** A group's button in the tool bar, beside which its tools unfold. */
export function ToolGroup({
	icon,
	isUnfolded,
	onToggle,
	children,
}: ToolGroupProps) {
	const group = useRef<HTMLFieldSetElement>(null);
	const wasUnfolded = useRef(isUnfolded);
	useEffect(() => {
		if (isUnfolded && !wasUnfolded.current && group.current)
			keepInView(group.current);
		wasUnfolded.current = isUnfolded;
	}, [isUnfolded]);
	return (
		<fieldset
			ref={group}
			className={classNames(styles.group, isUnfolded && styles.unfolded)}
		>
			<ToolIconButton icon={icon} expanded={isUnfolded} onClick={onToggle} />
			<div className={styles.fold}>
				<div className={styles.tools} inert={!isUnfolded}>
					<Icon name="chevronRight" size={18} className={styles.arrow} />
					{children}
				</div>
			</div>
		</fieldset>
	);
}

/** As long as it takes to unfold. */
const unfoldingMs = 450;

/** A group begins where the row does while it unfolds, until a finger moves the row. */
function keepInView(group: HTMLElement): void {
	const end = performance.now() + unfoldingMs;
	const touched = new AbortController();
	const { signal } = touched;
	addEventListener("pointerdown", () => touched.abort(), {
		signal,
		capture: true,
	});
	const follow = (now: number) => {
		if (signal.aborted) return;
		group.scrollIntoView({ block: "start", inline: "start" });
		if (now < end) requestAnimationFrame(follow);
		else touched.abort();
	};
	requestAnimationFrame(follow);
}
