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
	kind?: "plain" | "tonal" | "filled";
}

export function IconButton({
	icon,
	label,
	size = 24,
	kind = "plain",
	className,
	...rest
}: IconButtonProps) {
	return (
		<button
			type="button"
			className={classNames(styles.button, styles[kind], className)}
			aria-label={label}
			title={label}
			{...rest}
		>
			<Icon name={icon} size={size} />
		</button>
	);
}
