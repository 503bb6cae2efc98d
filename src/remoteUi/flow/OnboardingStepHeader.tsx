/*
 * Draws a bar and a counter from a step that counts from 0, between a back button and whatever the
 * caller adds.
 */
import type { ReactNode } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import styles from "./OnboardingStepHeader.module.css";

interface OnboardingStepHeaderProps {
	/** From 0. */
	step: number;
	count: number;
	onBack: () => void;
	/** What else can be done from here. */
	children?: ReactNode;
}

/** How far a flow has come, and the way back. */
export function OnboardingStepHeader({
	step,
	count,
	onBack,
	children,
}: OnboardingStepHeaderProps) {
	// Step 1 of 4 gives (1 + 1) / 4 = 0.5, a bar of 50%. A count of 1 or 0 gives a full bar
	// without dividing.
	const progress = count > 1 ? (step + 1) / count : 1;
	return (
		<header className={styles.header}>
			<IconButton
				icon="back_arrow"
				label={appStrings.back}
				size={20}
				className={styles.back}
				onClick={onBack}
			/>
			<div className={styles.track}>
				<div style={{ inlineSize: `${progress * 100}%` }} />
			</div>
			<span className={styles.counter}>
				{appStrings.stepCounter({ step: `${step + 1}`, count: `${count}` })}
			</span>
			{children}
		</header>
	);
}
