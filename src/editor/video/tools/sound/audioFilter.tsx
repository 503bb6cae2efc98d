import { useEffect } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import { itemId } from "../../../../content/catalog/catalogItem.ts";
import type { MediaItem } from "../../../../content/catalog/contentData.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { prepareFfmpeg } from "../../../../media/ffmpeg/ffmpegSession.ts";
import { changeItem } from "../../../../project/projectDocument.ts";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { PanelTool } from "../tool.ts";

/** Makes a voice sound like a robot's, or as if it came out of a cave. */
export const audioFilter: PanelTool = {
	name: "audioFilter",
	editName: "audio filter",
	icon: "filters",
	caption: () => appStrings.voiceEffect,
	worksOn: ["audio"],
	Panel: VoiceEffectPanel,
};

function VoiceEffectPanel() {
	const session = useEditorSession();
	const chosen = useValueOf(
		session.project,
		() => session.selectedItem?.audioFilter,
	);
	useEffect(() => {
		prepareFfmpeg();
	}, []);
	const choose = async (item: MediaItem | undefined, signal: AbortSignal) => {
		const { playback, voiceEffects, selectedItem } = session;
		if (!selectedItem) return;
		const { clipId, audioFilter: before } = selectedItem;
		const wear = (audioFilter: string | undefined) =>
			session.tryOut((project) =>
				changeItem(project, clipId, (sound) => ({ ...sound, audioFilter })),
			);
		void playback.stopPreviewPlayback();
		wear(item && itemId(item));
		const sound = session.selectedItem;
		if (!sound) return;
		try {
			await voiceEffects.whenHeard(sound);
		} catch (error) {
			if (!signal.aborted) wear(before);
			throw error;
		}
		if (!signal.aborted)
			await playback.playPreviewRange(sound.startSec, sound.durationSec);
	};
	return (
		<CatalogPanel
			label={appStrings.voiceEffect}
			path="packages/gui_editor_video/assets/audio_filters/config.json"
			chosen={chosen}
			onChoose={choose}
		/>
	);
}
