import type { ComponentProps } from "react";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import { classNames } from "./classNames.ts";
import styles from "./IconButton.module.css";

interface IconButtonProps extends Omit<ComponentProps<"button">, "children"> {
	icon: IconName;
	/** What it does, for screen readers and as a hint under the mouse. */
	label: string;
	/** The icon's size; the button itself is always 44 pixels. */
	size?: number;
	kind?: "plain" | "tonal" | "filled" | "overlay";
	/** For buttons that stay on or off. */
	selected?: boolean;
}

export function IconButton({
	icon,
	label,
	size = 24,
	kind = "plain",
	selected,
	className,
	...rest
}: IconButtonProps) {
	return (
		<button
			type="button"
			className={classNames(
				styles.button,
				styles[kind],
				selected && styles.selected,
				className,
			)}
			aria-label={label}
			aria-pressed={selected}
			title={label}
			{...rest}
		>
			<Icon name={icon} size={size} />
		</button>
	);
}
