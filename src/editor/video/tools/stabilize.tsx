import { useEffect, useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { SliderRow } from "../../../ui/components/SliderRow.tsx";
import { amount } from "../../../ui/valueRange.ts";
import { useWhenKept } from "../../tools/useWhenKept.ts";
import {
	stabilizeVideo,
	usualStrength,
} from "../clipJobs/byPhone/stabilizeVideo.ts";
import { useEditorSession } from "../useEditorSession.ts";
import { useClipInSight } from "./controls/clipInSight.tsx";
import type { PanelTool } from "./tool.ts";

/** Lets a shaky clip move calmly. */
export const stabilize: PanelTool = {
	name: "stabilize",
	icon: "stabilize",
	worksOn: ["video", "videoOverlay"],
	makesVersion: true,
	Panel: StabilizePanel,
};

/** By clip, where a finger has moved its slider. */
type Strengths = Map<string, number>;

function StabilizePanel() {
	const session = useEditorSession();
	const [chosen] = useState<Strengths>(() => new Map());
	const inSight = useClipInSight();
	useWhenKept(session.toolbox, async () => {
		const wanted = new Map(chosen);
		// The clip in sight is meant also where its slider was right.
		const { selectedItem: clip, sync } = session;
		if (clip && !wanted.has(clip.clipId))
			wanted.set(clip.clipId, sync.steadinessOf(clip) ?? usualStrength);
		const made = [...wanted].map(([clipId, strength]) =>
			stabilizeVideo(session, { clipIds: [clipId], again: { strength } }),
		);
		await Promise.all(made);
	});
	return <Steadiness key={inSight} chosen={chosen} />;
}

function Steadiness({ chosen }: { chosen: Strengths }) {
	const { selectedItem, sync } = useEditorSession();
	const [clip] = useState(selectedItem);
	const [strength] = useState(() => {
		const before = clip && (chosen.get(clip.clipId) ?? sync.steadinessOf(clip));
		return new ValueNotifier(before ?? usualStrength);
	});
	// What was only tried out does not stay.
	useEffect(() => () => clip && sync.touchSteadiness(clip), [sync, clip]);

	const move = (to: number) => {
		strength.value = to;
		if (!clip) return;
		chosen.set(clip.clipId, to);
		sync.touchSteadiness(clip, to);
	};
	return (
		<SliderRow
			label={appStrings.intensity}
			range={{ ...amount, neutral: usualStrength }}
			value={strength}
			onInput={move}
			onChange={move}
		/>
	);
}
