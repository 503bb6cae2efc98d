import { useEffect, useState } from "react";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { waveforms } from "../../../../native/waveforms.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { withClipInSight } from "../controls/clipInSight.tsx";
import { useSelectedItem } from "../controls/subject.ts";
import { ValueSlider } from "../controls/ValueSlider.tsx";
import type { PanelTool } from "../tool.ts";

/** How loud a clip or overlay is. */
export const videoVolume: PanelTool = {
	name: "videoVolume",
	editName: "video clip volume",
	icon: "videoVolume",
	keyframedProperties: ["audioVolume"],
	worksOn: ["video", "videoOverlay"],
	Panel: withClipInSight(VideoVolumePanel),
};

/** The same for a sound of its own. */
export const audioVolume: PanelTool = {
	...videoVolume,
	worksOn: ["audio"],
	name: "audioVolume",
	editName: "audio volume",
	Panel: AudioVolumePanel,
};

function VideoVolumePanel() {
	const { clipId } = useSelectedItem();
	const { videoClips } = useEditorSession().project.value;
	return (
		<ValueSlider
			label={appStrings.volume}
			property="audioVolume"
			ends={["volumeOff", "volumeOn"]}
			// The film itself can be played at any time.
			isSound={!videoClips.some((clip) => clip.clipId === clipId)}
		/>
	);
}

function AudioVolumePanel() {
	return (
		<ValueSlider
			label={appStrings.volume}
			property="audioVolume"
			max={useLoudestVolume(useEditorSession())}
			isSound
		/>
	);
}

const fullScale = 32768;

/** In percent: beyond it the loudest moment of the sound would crackle. */
function useLoudestVolume({
	selectedItem: item,
	projectFolder,
}: EditorSession): number {
	const [peak, setPeak] = useState(item?.peakAmplitude);
	useEffect(() => {
		if (!item) return;
		const files = new ItemFiles(projectFolder);
		const path = files.soundPath(item) || files.mediaPath(item);
		waveforms.of(path).peak.then(
			(peak) => setPeak(Math.round(peak * fullScale)),
			() => {},
		);
	}, [item, projectFolder]);
	if (!peak) return 200;
	return Math.max(100, Math.min(200, Math.floor((fullScale / peak) * 100)));
}
