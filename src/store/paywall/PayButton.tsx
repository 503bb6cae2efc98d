import type { ComponentProps } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import styles from "./PayButton.module.css";

interface PayButtonProps extends ComponentProps<typeof Button> {
	/** False where the server is its own till. */
	movesMoney: boolean;
}

/** Buys something; where nobody pays for it, it says so. */
export function PayButton({ movesMoney, children, ...rest }: PayButtonProps) {
	return (
		<Button size="large" wide {...rest}>
			<span className={styles.texts}>
				{children}
				{!movesMoney && <small>{appStrings.noMoneyMoves}</small>}
			</span>
		</Button>
	);
}
