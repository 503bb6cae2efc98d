import { useEffect, useState } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import {
	type Range,
	RangeSlider,
} from "../../../../ui/components/RangeSlider.tsx";
import { formatTenths } from "../../../../ui/formatTenths.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import styles from "./TimeRange.module.css";

interface TimeRangeProps {
	/** Where the item begins on the timeline, and how long it is. */
	startSec: number;
	durationSec: number;
	/** From and to, in seconds from the item's start. */
	value: Range;
	shortestSec: number;
	longestSec?: number;
	/** The finger is up. */
	onChange: (value: Range) => void;
}

/** A part of an item between its two times; the picture follows each handle. */
export function TimeRange({
	startSec,
	durationSec,
	value,
	shortestSec,
	longestSec = durationSec,
	onChange,
}: TimeRangeProps) {
	const { playback } = useEditorSession();
	const [held, setHeld] = useState<Range>();
	const [from, to] = held ?? value;
	const [position] = useState(() => new ValueNotifier(0));
	useEffect(() => {
		const follow = () => {
			const share = (playback.playhead.value - startSec) / durationSec;
			position.value = Math.min(1, Math.max(0, share));
		};
		follow();
		return playback.playhead.listen(follow);
	}, [playback, position, startSec, durationSec]);
	const shares: Range = [from / durationSec, to / durationSec];
	const seconds = ([from, to]: Range): Range => [
		from * durationSec,
		to * durationSec,
	];
	return (
		<div className={styles.range}>
			<span>{formatTenths(from)}</span>
			<RangeSlider
				labels={[appStrings.clipStart, appStrings.clipEnd]}
				value={shares}
				shortest={shortestSec / durationSec}
				longest={longestSec / durationSec}
				format={(share) => formatTenths(share * durationSec)}
				position={position}
				onInput={(range) => {
					const moved = seconds(range);
					const isEnd = range[0] === shares[0] || range[1] > shares[1];
					const handle = moved[isEnd ? 1 : 0];
					setHeld(moved);
					// The very end shows what comes after it.
					if (playback.isPlaying.value) void playback.pause();
					void playback.goTo(startSec + Math.min(handle, durationSec - 0.001));
				}}
				onChange={(range) => {
					setHeld(undefined);
					onChange(seconds(range));
				}}
			/>
			<span>{formatTenths(to)}</span>
		</div>
	);
}
