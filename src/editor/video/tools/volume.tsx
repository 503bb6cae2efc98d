import { appStrings } from "../../../l10n/appStrings.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { useEditorSession } from "../useEditorSession.ts";
import type { PanelTool } from "./tool.ts";
import { ValueSlider } from "./ValueSlider.tsx";

/** How loud a clip or overlay is. */
export const videoVolume: PanelTool = {
	name: "videoVolume",
	editName: "video clip volume",
	icon: "videoVolume",
	keyframedProperties: ["audioVolume"],
	worksOn: ["video", "videoOverlay"],
	Panel: VolumePanel,
};

/** The same for a sound of its own. */
export const audioVolume: PanelTool = {
	...videoVolume,
	worksOn: ["audio"],
	name: "audioVolume",
	editName: "audio volume",
};

function VolumePanel() {
	const { selectedItem, toolbox } = useEditorSession();
	return (
		<ValueSlider
			label={appStrings.volume}
			property="audioVolume"
			max={selectedItem && loudestVolume(selectedItem)}
			isSound={toolbox.open.value === audioVolume}
		/>
	);
}

const fullScale = 32768;

/** In percent: beyond it a sound whose loudest moment is known would crackle. */
function loudestVolume({ peakAmplitude }: TimelineItem): number {
	if (!peakAmplitude) return 200;
	return Math.min(200, Math.floor((fullScale / peakAmplitude) * 100));
}
