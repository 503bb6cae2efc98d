/*
 * Puts a play button, a slider and the played time under the film, all working on the session's
 * playback. The slider takes the playhead itself as its value and sends each input back through
 * goTo.
 */
import { PlayedTime } from "../../editor/video/PlayedTime.tsx";
import { togglePlaying } from "../../editor/video/playAndUndo.ts";
import { useEditorSession } from "../../editor/video/useEditorSession.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { Slider } from "../../ui/components/Slider.tsx";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./PlaybackControlBar.module.css";

/** Where the film stands, which a finger can move. */
export function PlaybackControlBar() {
	const session = useEditorSession();
	const { playback } = session;
	const isPlaying = useValue(playback.isPlaying);
	// Called only to draw again: durationSec is read plainly below, and the slider's end would
	// otherwise stay at the old length after an edit.
	useValue(session.project);
	return (
		<div className={styles.bar}>
			<IconButton
				icon={isPlaying ? "pauseButton" : "playButton"}
				label={isPlaying ? appStrings.pause : appStrings.play}
				size={20}
				onClick={() => togglePlaying(session, { loops: true })}
			/>
			<Slider
				label={appStrings.playbackPosition}
				value={playback.playhead}
				max={session.durationSec}
				step={0}
				thumb="pill"
				format={formatMinutesSeconds}
				onInput={(seconds) => void playback.goTo(seconds)}
			/>
			<PlayedTime />
		</div>
	);
}
