import { appStrings } from "../l10n/appStrings.ts";
import { Button } from "../ui/components/Button.tsx";
import { ProgressRing } from "../ui/components/ProgressRing.tsx";
import styles from "./WorkingSign.module.css";

interface WorkingSignProps {
	/** From 0 to 1. */
	progress: number;
	/** The server has all that it needs. */
	isSent?: boolean;
	/** For what the server works on, so that the user needs not stay: ends that. */
	onCancel?: () => void;
}

/** Over the picture that is worked on: how far it is. */
export function WorkingSign({ progress, isSent, onCancel }: WorkingSignProps) {
	return (
		<div className={styles.sign}>
			<ProgressRing value={progress} size={96} label={appStrings.processing} />
			{onCancel && (
				<>
					<p hidden={!isSent}>{appStrings.mayCloseApp}</p>
					<Button kind="tonal" tone="neutral" size="small" onClick={onCancel}>
						{appStrings.cancel}
					</Button>
				</>
			)}
		</div>
	);
}
