import type { MouseEventHandler, ReactNode } from "react";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import { iconLabelOf } from "../icons/iconLabels.ts";
import { AutoFitText } from "./AutoFitText.tsx";
import { classNames } from "./classNames.ts";
import styles from "./ToolIconButton.module.css";

interface ToolIconButtonProps {
	icon: IconName;
	/** The icon's own caption when absent. */
	label?: string;
	onClick: MouseEventHandler;
	/** The tool or option in force; only compact buttons show it. */
	selected?: boolean;
	/** Whether what unfolds beside it is seen. */
	expanded?: boolean;
	disabled?: boolean;
	/** Compact buttons stand in strips, large ones as tiles. */
	layout?: "compact" | "large";
	/** Colours the icon and caption, such as that of a step that applies. */
	color?: string;
	/** It does something: a dot in the corner tells. */
	changed?: boolean;
	/** In the corner. */
	badge?: ReactNode;
}

/** The button of tool bars and option strips: an icon with its caption. */
export function ToolIconButton({
	icon,
	label = iconLabelOf(icon),
	onClick,
	selected,
	expanded,
	disabled,
	layout = "compact",
	color,
	changed,
	badge = changed && <span className={styles.dot} />,
}: ToolIconButtonProps) {
	const isCompact = layout === "compact";
	return (
		<button
			type="button"
			className={classNames(
				styles.button,
				styles[layout],
				selected && styles.selected,
				expanded && styles.expanded,
			)}
			style={disabled || selected ? undefined : { color }}
			aria-pressed={selected}
			aria-expanded={expanded}
			disabled={disabled}
			onClick={onClick}
		>
			<Icon name={icon} size={isCompact ? 28 : 34} />
			<AutoFitText
				className={styles.label}
				mode={isCompact && selected ? "slide" : "clip"}
				lines={isCompact ? 1 : 3}
			>
				{label}
			</AutoFitText>
			{badge && <span className={styles.badge}>{badge}</span>}
		</button>
	);
}
