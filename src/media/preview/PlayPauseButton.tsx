/*
 * Shows one button that follows the state of the active engine and tells it to pause or play.
 * Without an engine it is disabled and shows the play icon.
 */
import { appStrings } from "../../l10n/appStrings.ts";
import { activeCompositorEngine } from "../../native/compositorEngine.ts";
import { ValueNotifier } from "../../platform/notifier.ts";
import { IconButton } from "../../ui/components/IconButton.tsx";
import { processUi } from "../../ui/process/processUi.ts";
import { useValue } from "../../ui/useNotifier.ts";

/**
 * Gives the hook something to listen to while there is no engine; made once, so that it stays the
 * same between renders.
 */
const idle = new ValueNotifier("idle");

/** Plays and pauses what the engine has open. */
export function PlayPauseButton({ size = 22 }: { size?: number }) {
	const engine = activeCompositorEngine();
	const isPlaying = useValue<string>(engine?.state ?? idle) === "playing";
	return (
		<IconButton
			icon={isPlaying ? "pauseButton" : "playButton"}
			label={isPlaying ? appStrings.pause : appStrings.play}
			size={size}
			disabled={!engine}
			onClick={() =>
				processUi(async () =>
					isPlaying ? engine?.compositorPause() : engine?.compositorPlay(),
				)
			}
		/>
	);
}
