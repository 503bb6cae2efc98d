/*
 * Shows how far a giving has come as a ring with a label, beside a button that cancels it. It only
 * reads the giving's state through useValue.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import { ProgressRing } from "../../ui/components/ProgressRing.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./GivingProgress.module.css";
import type { TemplateGiving } from "./templateGiving.ts";

/** How far the template is, and a way to stop it. */
export function GivingProgress({ giving }: { giving: TemplateGiving }) {
	const progress = useValue(giving.progress) ?? 0;
	const isChecking = useValue(giving.isCheckingMusic);
	const label = isChecking
		? appStrings.copyrightCheckRunning
		: appStrings.processing;
	// Progress is cut down to whole hundredths: 0.999 shows as 0.99, so the ring is not full
	// before progress reaches 1.
	return (
		<div className={styles.progress}>
			<ProgressRing
				value={Math.floor(progress * 100) / 100}
				size={56}
				label={label}
			/>
			<span>{label}</span>
			<Button kind="tonal" tone="neutral" onClick={() => giving.cancel()}>
				{appStrings.cancel}
			</Button>
		</div>
	);
}
