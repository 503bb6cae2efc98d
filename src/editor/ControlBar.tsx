import { processUi } from "../app/processUi.ts";
import { appStrings } from "../l10n/appStrings.ts";
import { IconButton } from "../ui/components/IconButton.tsx";
import { useValue } from "../ui/useNotifier.ts";
import styles from "./ControlBar.module.css";
import { useEditorSession } from "./useEditorSession.ts";

/** Between the picture and the timeline: play, undo and redo. */
export function ControlBar() {
	const session = useEditorSession();
	const { playback } = session;
	const isPlaying = useValue(playback.isPlaying);
	const canUndo = useValue(session.canUndo);
	const canRedo = useValue(session.canRedo);
	return (
		<div className={styles.bar}>
			<IconButton
				icon={isPlaying ? "pauseButton" : "playButton"}
				label={isPlaying ? appStrings.pause : appStrings.play}
				onClick={() =>
					processUi(() => (isPlaying ? playback.pause() : playback.play()))
				}
			/>
			<div className={styles.history}>
				<IconButton
					icon="back"
					label={appStrings.undo}
					size={22}
					disabled={!canUndo || isPlaying}
					onClick={() => processUi(() => session.undo())}
				/>
				<IconButton
					icon="forward"
					label={appStrings.redo}
					size={22}
					disabled={!canRedo || isPlaying}
					onClick={() => processUi(() => session.redo())}
				/>
			</div>
		</div>
	);
}
