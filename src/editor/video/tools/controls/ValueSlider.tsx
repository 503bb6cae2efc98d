import {
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import {
	SliderRow,
	type SliderRowProps,
} from "../../../../ui/components/SliderRow.tsx";
import type { ValueRange } from "../../../../ui/valueRange.ts";
import {
	itemProperties,
	type PropertyName,
} from "../../timeline/keyframes/itemProperties.ts";
import { setItemValues } from "../../timeline/keyframes/valuesAtPlayhead.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { type Subject, useSelectedItem } from "./subject.ts";
import { useItemValue } from "./useItemValue.ts";

interface ValueSliderProps extends Pick<SliderRowProps, "label" | "ends"> {
	property: PropertyName;
	/** The selected item unless given. */
	subject?: Subject;
	/** Less than the property allows. */
	max?: number;
	color?: string;
	/** Lets the item be heard each time the finger is up. */
	isSound?: boolean;
}

/** Changes one value of an item; the picture follows the finger. */
export function ValueSlider({
	label,
	property,
	subject,
	max,
	color,
	isSound,
	ends,
}: ValueSliderProps) {
	const session = useEditorSession();
	const selected = useSelectedItem();
	const { clipId, within, onSettled } = subject ?? selected;
	const value = useItemValue(clipId, property);
	const { range } = itemProperties[property] as { range: ValueRange };

	const changeTo = (to: number) => {
		const view = session.chosenView;
		return (project: ProjectState) =>
			setItemValues(within(project), clipId, { [property]: to }, view);
	};
	/** Only its end is heard, once its length is known. */
	const isFadeOut = property === "audioFadeOutSec";
	/** What plays already goes on, and follows the finger. */
	const hear = async () => {
		const item = findItem(session.project.value, clipId)?.item;
		if (!isSound || !item || session.playback.isPlaying.value) return;
		const { startSec, durationSec, audioFadeOutSec } = item;
		const heardSec = isFadeOut
			? Math.min(durationSec, audioFadeOutSec + 1)
			: durationSec;
		await session.playback.playPreviewRange(
			startSec + durationSec - heardSec,
			heardSec,
		);
	};
	const settle = async (chosen: number) => {
		session.change(changeTo(chosen));
		onSettled?.();
		// The sound of the main track reaches the engine with its clips.
		await session.sync.scheduleTimelineSync();
		await hear();
	};
	return (
		<SliderRow
			label={label}
			range={{ ...range, max: max ?? range.max }}
			value={value}
			color={color}
			ends={ends}
			onInput={(moved) => {
				session.touch(changeTo(moved));
				if (property === "audioVolume")
					session.sync.touchClipVolume(clipId, moved);
				if (!isFadeOut) void hear();
			}}
			onChange={(chosen) => void settle(chosen)}
		/>
	);
}
