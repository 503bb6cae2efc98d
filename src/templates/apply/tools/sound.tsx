import { CatalogPanel } from "../../../content/catalog/CatalogPanel.tsx";
import {
	catalogId,
	englishName,
	itemFiles,
} from "../../../content/catalog/catalogItem.ts";
import { useSelectedItem } from "../../../editor/video/tools/controls/subject.ts";
import type { PanelTool } from "../../../editor/video/tools/tool.ts";
import { trackCatalogs } from "../../../editor/video/trackCatalogs.ts";
import { useEditorSession } from "../../../editor/video/useEditorSession.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { localBase } from "../../../platform/files/localFiles.ts";
import { changeItem, findItem } from "../../../project/projectDocument.ts";
import { useValueOf } from "../../../ui/useNotifier.ts";

/** Other music where the template has some; each is heard with the film at once. */
export const sound: PanelTool = {
	name: "addAudio",
	editName: "sound",
	icon: "replaceItem",
	title: () => appStrings.audio,
	Panel: SoundPanel,
};

function SoundPanel() {
	const session = useEditorSession();
	const { clipId } = useSelectedItem();
	const file = useValueOf(
		session.project,
		(project) => findItem(project, clipId)?.item.audioFilePath,
	);
	return (
		<CatalogPanel
			label={appStrings.audio}
			path={trackCatalogs.audioClips}
			hasNone={false}
			chosen={file && catalogId(file)}
			onChoose={async (chosen, signal) => {
				const path = chosen && itemFiles(chosen)[0];
				// A tap on what is chosen leads back to the template's own.
				if (!path) return session.tryOut((project) => project);
				const { duration } = await session.engine.compositorProbe(
					localBase + path,
				);
				if (signal.aborted) return;
				session.tryOut((project) =>
					changeItem(project, clipId, (item) => ({
						...item,
						label: englishName(chosen),
						audioFilePath: path,
						trimStartSec: 0,
						contentOffsetSec: 0,
						contentDurationSec: duration,
					})),
				);
				const item = findItem(session.project.value, clipId)?.item;
				if (item)
					await session.playback.playPreviewRange(
						item.startSec,
						item.durationSec,
						{ loops: true },
					);
			}}
			tileSize={{ width: 74 }}
		/>
	);
}
