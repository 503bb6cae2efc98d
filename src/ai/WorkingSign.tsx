import { appStrings } from "../l10n/appStrings.ts";
import { ProgressRing } from "../ui/components/ProgressRing.tsx";
import styles from "./WorkingSign.module.css";

interface WorkingSignProps {
	/** From 0 to 1. */
	progress: number;
	/** The server works on it: the user needs not stay. */
	isAway?: boolean;
}

/** Over the picture that is worked on: how far it is. */
export function WorkingSign({ progress, isAway }: WorkingSignProps) {
	return (
		<div className={styles.sign}>
			<ProgressRing value={progress} size={96} label={appStrings.processing} />
			{isAway && <p>{appStrings.mayCloseApp}</p>}
		</div>
	);
}
