import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./ControlBar.module.css";
import {
	EasingButton,
	InspectButton,
	KeyframeButton,
} from "./KeyframeButtons.tsx";
import { PlayedTime } from "./PlayedTime.tsx";
import { togglePlaying } from "./playAndUndo.ts";
import { StepButtons } from "./StepButtons.tsx";
import { useEditorSession } from "./useEditorSession.ts";

/** Between the picture and the timeline: play, keyframes, undo and redo. */
export function ControlBar() {
	const session = useEditorSession();
	const isPlaying = useValue(session.playback.isPlaying);
	return (
		<div className={styles.bar}>
			<div className={styles.start}>
				<PlayedTime />
				<EasingButton />
			</div>
			<IconButton
				icon={isPlaying ? "pauseButton" : "playButton"}
				label={isPlaying ? appStrings.pause : appStrings.play}
				onClick={() => togglePlaying(session)}
			/>
			<div className={styles.end}>
				<div className={styles.keyframe}>
					<KeyframeButton />
					<InspectButton />
				</div>
				<StepButtons />
			</div>
		</div>
	);
}
