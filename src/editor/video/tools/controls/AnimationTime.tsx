import { useState } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../../platform/notifier.ts";
import { changeItem } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { SliderRow } from "../../../../ui/components/SliderRow.tsx";
import {
	type AnimationPart,
	type AnimationSpan,
	animationSpan,
	setAnimationSpan,
	shortestComboSec,
} from "../../timeline/times/clipAnimations.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { TimeRange } from "./TimeRange.tsx";

interface AnimationTimeProps {
	item: TimelineItem;
	part: AnimationPart;
	/** No animation is chosen yet. */
	disabled: boolean;
	onChange: (change: (item: TimelineItem) => TimelineItem) => void;
}

/** How long an item comes in or goes out, or from when to when it moves in between. */
export function AnimationTime({
	item,
	part,
	disabled,
	onChange,
}: AnimationTimeProps) {
	const session = useEditorSession();
	const { clipId, durationSec } = item;
	const [from, to] = animationSpan(item, part);
	const [length] = useState(() => new ValueNotifier(0));
	const usualSec = Math.min(1, durationSec / 2);
	length.value = disabled ? usualSec : to - from;
	const set = (span: AnimationSpan) => (item: TimelineItem) =>
		setAnimationSpan(item, part, span);

	if (part === "combo" && !disabled)
		return (
			<TimeRange
				{...item}
				value={[from, to]}
				shortestSec={shortestComboSec}
				onChange={(span) => onChange(set(span))}
			/>
		);
	const spanOf = (seconds: number): AnimationSpan =>
		part === "start" ? [0, seconds] : [durationSec - seconds, durationSec];
	return (
		<SliderRow
			label={appStrings.transitionDuration}
			range={{
				min: 0.1,
				max: durationSec,
				neutral: usualSec,
				step: 0.1,
				unit: "s",
			}}
			value={length}
			disabled={disabled}
			onInput={(seconds) =>
				session.touch((project) =>
					changeItem(project, clipId, set(spanOf(seconds))),
				)
			}
			onChange={(seconds) => onChange(set(spanOf(seconds)))}
		/>
	);
}
