import { useEffect, useState } from "react";
import { handleProcessUiError } from "../../../app/processUi.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import { Button } from "../../../ui/components/Button.tsx";
import { SliderRow } from "../../tools/SliderRow.tsx";
import { stabilizeVideo, usualStrength } from "../clipJobs/stabilizeVideo.ts";
import { useEditorSession } from "../useEditorSession.ts";
import type { PanelTool } from "./tool.ts";

/** Lets a shaky clip move calmly. */
export const stabilize: PanelTool = {
	name: "stabilize",
	icon: "stabilize",
	worksOn: ["video", "videoOverlay"],
	Panel: StabilizePanel,
};

function StabilizePanel() {
	const session = useEditorSession();
	const { sync, toolbox } = session;
	const [clip] = useState(session.selectedItem);
	const [strength] = useState(() => {
		const known = clip && sync.steadinessOf(clip);
		return new ValueNotifier(known ?? usualStrength);
	});
	// What was only tried out does not stay.
	useEffect(() => () => clip && sync.touchSteadiness(clip), [sync, clip]);
	if (!clip) return null;

	const move = (to: number) => {
		strength.value = to;
		sync.touchSteadiness(clip, to);
	};
	const run = () => {
		const again = { strength: strength.value };
		stabilizeVideo(session, { clipIds: [clip.clipId], again }).catch(
			handleProcessUiError,
		);
		toolbox.drop();
	};
	return (
		<>
			<SliderRow
				label={appStrings.stabilize}
				range={{ min: 0, max: 100, neutral: usualStrength }}
				value={strength}
				onInput={move}
				onChange={move}
			/>
			<Button size="small" onClick={run}>
				{appStrings.apply}
			</Button>
		</>
	);
}
