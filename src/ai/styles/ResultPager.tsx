import type { StyleResult } from "../../home/styles/styleProject.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import styles from "./ResultPager.module.css";

interface ResultPagerProps {
	results: readonly StyleResult[];
	/** Nothing while the user looks at what has not been made yet. */
	shown: StyleResult | undefined;
	onTurn: (to: StyleResult) => void;
}

/** Leads through all that a film or photo has become; what is still to be made comes after it. */
export function ResultPager({ results, shown, onTurn }: ResultPagerProps) {
	const at = shown ? results.indexOf(shown) : results.length;
	const [before, after] = [results[at - 1], results[at + 1]];
	if (!before && !after) return null;
	return (
		<div className={styles.pager}>
			<IconButton
				icon="chevronLeft"
				label={appStrings.previous}
				disabled={!before}
				onClick={() => before && onTurn(before)}
			/>
			<bdi dir="ltr">{`${shown ? at + 1 : "–"} / ${results.length}`}</bdi>
			<IconButton
				icon="chevronRight"
				label={appStrings.next}
				disabled={!after}
				onClick={() => after && onTurn(after)}
			/>
		</div>
	);
}
