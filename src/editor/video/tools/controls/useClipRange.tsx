import { type ReactNode, useState } from "react";
import { usableSpeed } from "../../../../../engine/render/timeMap.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { IconButton } from "../../../../ui/components/IconButton.tsx";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import { formatMinutesSeconds } from "../../../../ui/formatMinutesSeconds.ts";
import { useValue, useValueOf } from "../../../../ui/useNotifier.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { TimeRange } from "./TimeRange.tsx";
import styles from "./useClipRange.module.css";
import { shortestRestSec, withShortRests } from "./withShortRests.ts";

interface ClipRange {
	/** The clip that was selected when the panel opened; none once it is gone. */
	clip?: TimelineItem;
	/** From and to, in seconds from the clip's start as it plays. */
	range: Range;
	/** For the panel; photos have none. */
	slider: ReactNode;
}

const shortestSec = 0.1;

/**
 * The part of a clip that a tool works on: from the picture in sight to the end, or as it
 * is `known`, until the user chooses another one. The picture then is the part's first.
 * It shows no more than `longestSec` of the clip's film.
 */
export function useClipRange(
	known?: Range,
	longestSec = Number.POSITIVE_INFINITY,
): ClipRange {
	const session = useEditorSession();
	const { playback } = session;
	const [clipId] = useState(session.selectedId.value ?? "");
	const clip = useValueOf(
		session.project,
		(project) => findItem(project, clipId)?.item,
	);
	const [range, setRange] = useState<Range>(() => {
		if (!clip) return [0, 0];
		if (known) return known;
		const { startSec, durationSec } = clip;
		const seen = playback.playhead.value - startSec;
		const from = seen > 0 && seen < durationSec - shortestRestSec ? seen : 0;
		const longest = longestSec / fastest(clip);
		const to = Math.min(durationSec, from + longest);
		return withShortRests([from, to], durationSec, longest);
	});
	const isPlaying = useValue(playback.isPlaying);
	if (!clip || clip.isImage || clip.isVideoOverlay === false)
		return { clip, range, slider: null };

	const [from, to] = range;
	const play = () =>
		playback.playPreviewRange(clip.startSec + from, to - from, { loops: true });
	return {
		clip,
		range,
		slider: (
			<div className={styles.row}>
				<IconButton
					icon={isPlaying ? "pauseButton" : "playButton"}
					// The film has such a button, too.
					label={`${isPlaying ? appStrings.pause : appStrings.play}: ${[from, to].map(formatMinutesSeconds).join("–")}`}
					size={20}
					onClick={() => void (isPlaying ? playback.pause() : play())}
				/>
				<TimeRange
					{...clip}
					value={range}
					shortestSec={Math.min(shortestSec, clip.durationSec)}
					longestSec={longestSec / fastest(clip)}
					onChange={(chosen) => {
						const longest = longestSec / fastest(clip);
						const range = withShortRests(chosen, clip.durationSec, longest);
						setRange(range);
						void playback.seek(clip.startSec + range[0]);
					}}
				/>
			</div>
		),
	};
}

const fastest = ({ speedFactor, speedSegments }: TimelineItem) =>
	Math.max(
		...(speedSegments.length
			? speedSegments.map(({ speed }) => usableSpeed(speed))
			: [usableSpeed(speedFactor)]),
	);
