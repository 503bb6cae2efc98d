import { appStrings } from "../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { Button } from "../../ui/components/Button.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./EraseButton.module.css";
import type { Mask } from "./mask.ts";

interface EraseButtonProps {
	mask: Mask;
	onErase: () => void;
	/** Something is still being selected. */
	isSelecting?: boolean;
	/** Looks for what may be erased once more, where that has failed. */
	retry?: () => void;
}

/** Lets go what is selected. */
export function EraseButton({
	mask,
	onErase,
	isSelecting = false,
	retry,
}: EraseButtonProps) {
	const isEmpty = useValue(mask.isEmpty);
	return isEmpty && retry ? (
		<Button wide kind="tonal" className={styles.erase} onClick={retry}>
			{appStrings.retry}
		</Button>
	) : (
		<Button
			wide
			className={styles.erase}
			disabled={isEmpty || isSelecting}
			onClick={() => {
				logAnalyticsEvent("sm_markup_tap", { operation: "done" });
				onErase();
			}}
		>
			{appStrings.erase}
		</Button>
	);
}
