/*
 * Draws a button whose look is put together from kind, tone and size, and which swaps its content
 * for a spinner while busy.
 */
import type { ComponentProps } from "react";
import type { IconName } from "../icons/drawings.ts";
import { Icon } from "../icons/Icon.tsx";
import styles from "./Button.module.css";
import { classNames } from "./classNames.ts";
import { Spinner } from "./Spinner.tsx";

interface ButtonProps extends ComponentProps<"button"> {
	kind?: "filled" | "outlined" | "tonal" | "plain";
	tone?: "accent" | "danger" | "neutral";
	size?: "small" | "medium" | "large";
	icon?: IconName;
	/** As wide as its parent. */
	wide?: boolean;
	/** Its action is running: shows that, keeps its width and takes no taps. */
	busy?: boolean;
}

export function Button({
	kind = "filled",
	tone = "accent",
	size = "medium",
	icon,
	wide,
	busy,
	disabled,
	className,
	children,
	...rest
}: ButtonProps) {
	// Built once for both states: while busy it stays in the button under the spinner, which is
	// how the width holds.
	const content = (
		<>
			{icon && <Icon name={icon} size={20} />}
			{children}
		</>
	);
	// The rest is spread last, so a caller's type="submit" replaces the default here. The disabled
	// and className props are taken out beforehand, since they are combined with the button's own.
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
			disabled={disabled || busy}
			aria-busy={busy || undefined}
			{...rest}
		>
			{busy ? (
				<>
					<span className={styles.hidden}>{content}</span>
					<span className={styles.busy}>
						<Spinner size={22} />
					</span>
				</>
			) : (
				content
			)}
		</button>
	);
}
