import type { ComponentProps } from "react";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import styles from "./Button.module.css";
import { classNames } from "./classNames.ts";

interface ButtonProps extends ComponentProps<"button"> {
	kind?: "filled" | "outlined" | "tonal" | "plain";
	tone?: "accent" | "danger" | "neutral";
	size?: "small" | "medium" | "large";
	icon?: IconName;
	/** As wide as its parent. */
	wide?: boolean;
}

export function Button({
	kind = "filled",
	tone = "accent",
	size = "medium",
	icon,
	wide,
	className,
	children,
	...rest
}: ButtonProps) {
	return (
		<button
			type="button"
			className={classNames(
				styles.button,
				styles[kind],
				styles[tone],
				styles[size],
				wide && styles.wide,
				className,
			)}
			{...rest}
		>
			{icon && <Icon name={icon} size={20} />}
			{children}
		</button>
	);
}
