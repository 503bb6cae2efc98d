import { useEffect, useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { SliderRow } from "../../../ui/components/SliderRow.tsx";
import { amount } from "../../../ui/valueRange.ts";
import { useWhenKept } from "../../tools/useWhenKept.ts";
import { stabilizeVideo, usualStrength } from "../clipJobs/stabilizeVideo.ts";
import { useEditorSession } from "../useEditorSession.ts";
import type { PanelTool } from "./tool.ts";

/** Lets a shaky clip move calmly. */
export const stabilize: PanelTool = {
	name: "stabilize",
	icon: "stabilize",
	worksOn: ["video", "videoOverlay"],
	makesVersion: true,
	Panel: StabilizePanel,
};

function StabilizePanel() {
	const session = useEditorSession();
	const { sync } = session;
	const [clip] = useState(session.selectedItem);
	const [strength] = useState(
		() => new ValueNotifier((clip && sync.steadinessOf(clip)) ?? usualStrength),
	);
	useWhenKept(session.toolbox, async () => {
		const again = { strength: strength.value };
		if (clip) await stabilizeVideo(session, { clipIds: [clip.clipId], again });
	});
	// What was only tried out does not stay.
	useEffect(() => () => clip && sync.touchSteadiness(clip), [sync, clip]);

	const move = (to: number) => {
		strength.value = to;
		if (clip) sync.touchSteadiness(clip, to);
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
