import { useLayoutEffect, useRef } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import type { ValueNotifier } from "../../../platform/notifier.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import { Slider } from "../../../ui/components/Slider.tsx";
import { Icon } from "../../../ui/icons/Icon.tsx";
import { useEditorSession } from "../useEditorSession.ts";
import styles from "./ValueSlider.module.css";

interface ValueSliderProps {
	label: string;
	value: ValueNotifier<number>;
	max?: number;
	step?: number;
	/** Where the value returns to with a tap on it. */
	resetValue: number;
	format: (value: number) => string;
	/** A line in the middle that a value may pass. */
	markedValue?: number;
	/** Gives the item another value. */
	change: (
		project: ProjectState,
		clipId: string,
		value: number,
	) => ProjectState;
	/** Lets the item be heard each time the finger is up. */
	isSound?: boolean;
}

/** A slider of an open tool between its name and value; a tap on the value resets it. */
export function ValueSlider({
	label,
	value,
	max,
	step,
	resetValue,
	format,
	markedValue,
	change,
	isSound,
}: ValueSliderProps) {
	const session = useEditorSession();
	const item = session.selectedItem;
	const reset = useRef<HTMLButtonElement>(null);
	const text = useRef<HTMLSpanElement>(null);
	useLayoutEffect(() => {
		const show = () => {
			if (text.current) text.current.textContent = format(value.value);
			if (reset.current) reset.current.disabled = value.value === resetValue;
		};
		show();
		return value.listen(show);
	});
	if (!item) return null;
	const { clipId, startSec, durationSec } = item;

	const move = (moved: number) => {
		value.value = moved;
		if (isSound) void session.playback.stopPreviewPlayback();
		session.touch((project) => change(project, clipId, moved));
	};
	const settle = (chosen: number) => {
		session.change((project) => change(project, clipId, chosen));
		// The sound of the main track reaches the engine with its clips.
		const synced = session.sync.scheduleTimelineSync();
		if (isSound)
			void synced.then(() =>
				session.playback.playPreviewRange(startSec, durationSec),
			);
	};
	return (
		<div className={styles.row}>
			<span>{label}</span>
			<Slider
				label={label}
				value={value}
				max={max}
				step={step}
				markedValue={markedValue}
				format={null}
				onInput={move}
				onChange={settle}
			/>
			<button
				ref={reset}
				type="button"
				className={styles.value}
				aria-label={`${label}: ${appStrings.reset}`}
				onClick={() => settle(resetValue)}
			>
				<Icon name="reset" size={14} />
				<span ref={text} />
			</button>
		</div>
	);
}
