import { appStrings } from "../../../l10n/appStrings.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { itemValueAt, setItemValues } from "../session/itemValues.ts";
import type { TimelineView } from "../timeline/snapping.ts";
import { useEditorSession } from "../useEditorSession.ts";
import { percent } from "./percent.ts";
import type { PanelTool } from "./tool.ts";
import { useItemValue } from "./useItemValue.ts";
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
	const session = useEditorSession();
	const value = useItemValue((item, timeSec) =>
		itemValueAt(item, "audioVolume", timeSec),
	);
	const item = session.selectedItem;
	return (
		<ValueSlider
			label={appStrings.volume}
			value={value}
			max={item ? loudestVolume(item) : 200}
			markedValue={100}
			resetValue={100}
			format={percent}
			change={(project, id, audioVolume) =>
				setVolume(project, id, audioVolume, session.view)
			}
			isSound={session.toolbox.open.value === audioVolume}
		/>
	);
}

/** Keyframes animate the volume of everything but the clips of the main track. */
function setVolume(
	project: ProjectState,
	id: string,
	audioVolume: number,
	view: TimelineView,
): ProjectState {
	return findItem(project, id)?.track === "videoClips"
		? changeItem(project, id, (clip) => ({ ...clip, audioVolume }))
		: setItemValues(project, id, { audioVolume }, view);
}

const fullScale = 32768;

/** In percent: beyond it a sound whose loudest moment is known would crackle. */
function loudestVolume({ peakAmplitude }: TimelineItem): number {
	if (!peakAmplitude) return 200;
	return Math.min(200, Math.floor((fullScale / peakAmplitude) * 100));
}
