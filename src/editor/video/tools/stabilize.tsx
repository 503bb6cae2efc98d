import { useEffect, useState } from "react";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { SliderRow } from "../../../ui/components/SliderRow.tsx";
import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import { amount } from "../../../ui/valueRange.ts";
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
	onKeep: (session, clipId) => {
		const again = { strength: strength.value };
		stabilizeVideo(session, { clipIds: [clipId], again }).catch(
			handleProcessUiError,
		);
	},
};

/** As the open panel has it. */
const strength = new ValueNotifier(usualStrength);

function StabilizePanel() {
	const session = useEditorSession();
	const { sync } = session;
	const [clip] = useState(() => {
		const clip = session.selectedItem;
		strength.value = (clip && sync.steadinessOf(clip)) ?? usualStrength;
		return clip;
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
