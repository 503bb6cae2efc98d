/*
 * Joins the play button, a slider for the position and the length of the video. The length comes
 * from what the engine says about its open media, while the slider gets the engine's position as a
 * notifier and sends each move back as a seek.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { Slider } from "../../ui/components/Slider.tsx";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import { useValue } from "../../ui/useNotifier.ts";
import styles from "./PlaybackControlBar.module.css";
import { PlayPauseButton } from "./PlayPauseButton.tsx";

/**
 * These two take the place of the engine's notifiers while there is no engine.
 */
const nothingOpen = new ValueNotifier(undefined);
const start = new ValueNotifier(0);

/** Play, pause and the place in the video, which a finger can move. */
export function PlaybackControlBar() {
	const engine = activeCompositorEngine();
	const media = useValue<{ duration: number } | undefined>(
		engine?.mediaInfo ?? nothingOpen,
	);
	// With nothing open the length is 0, which also disables the slider.
	const duration = media?.duration ?? 0;
	return (
		<div className={styles.bar}>
			<PlayPauseButton />
			<Slider
				label={appStrings.playbackPosition}
				value={engine?.position ?? start}
				max={duration}
				step={0}
				thumb="pill"
				disabled={!duration}
				format={formatMinutesSeconds}
				// The engine's state tells when a seek fails.
				onInput={(seconds) => engine?.compositorSeek(seconds).catch(() => {})}
			/>
			<span className={styles.time}>{formatMinutesSeconds(duration)}</span>
		</div>
	);
}
