/*
 * Tells why an export failed and offers ways on. If itemToBlame finds a timeline item behind the
 * error, a second button leads to it. Either button leaves through onLeave, with true for another
 * try.
 */
import { appStrings } from "../../../l10n/appStrings.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { EmptyState } from "../../../ui/components/EmptyState.tsx";
import type { EditorSession } from "../session/editorSession.ts";
import styles from "./ExportFailure.module.css";
import screen from "./ExportScreen.module.css";
import { exportFailureText, itemToBlame } from "./exportFailureText.ts";

interface ExportFailureProps {
	session: EditorSession;
	error: unknown;
	/** Tells whether to try again. */
	onLeave: (triesAgain: boolean) => void;
}

export function ExportFailure({ session, error, onLeave }: ExportFailureProps) {
	const film = session.project.value;
	const item = itemToBlame(error, film);
	// Leaves without another try and selects the item. The button for it is drawn only if there is
	// such an item.
	const show = () => {
		onLeave(false);
		session.selectTimelineItem(item?.clipId);
	};
	const actions = (
		<div className={styles.actions}>
			<Button onClick={() => onLeave(true)}>{appStrings.retry}</Button>
			{item && (
				<Button kind="tonal" tone="neutral" onClick={show}>
					{appStrings.showProject}
				</Button>
			)}
		</div>
	);
	return (
		<main className={screen.picture}>
			<EmptyState
				icon="warning"
				title={appStrings.exportFailedTitle}
				text={exportFailureText(error, film)}
				action={actions}
			/>
		</main>
	);
}
