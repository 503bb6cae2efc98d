/*
 * Swaps the song behind the selected sound clip for one from a catalog, or for the template's own.
 * A choice is first turned into a set of clip fields, then tried out on the session's project, and
 * the clip's stretch of the film plays in a loop. What counts as chosen is read from the project,
 * so the panel keeps no state of its own.
 */
import { CatalogPanel } from "../../../content/catalog/CatalogPanel.tsx";
import {
	catalogId,
	englishName,
	itemFiles,
} from "../../../content/catalog/catalogItem.ts";
import { useSelectedItem } from "../../../editor/video/tools/controls/subject.ts";
import type { PanelTool } from "../../../editor/video/tools/tool.ts";
import { trackCatalogs } from "../../../editor/video/trackCatalogs.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { localBase } from "../../../platform/files/localFiles.ts";
import { changeItem, findItem } from "../../../project/projectDocument.ts";
import { useValueOf } from "../../../ui/useNotifier.ts";
import { useApply } from "../useApply.ts";

/** Other music where the template has some; each is heard with the film at once. */
export const sound: PanelTool = {
	name: "addAudio",
	editName: "sound",
	icon: "replaceItem",
	title: () => appStrings.audio,
	Panel: SoundPanel,
};

function SoundPanel() {
	const apply = useApply();
	const { session } = apply;
	const { clipId } = useSelectedItem();
	const file = useValueOf(
		session.project,
		(project) => findItem(project, clipId)?.item.audioFilePath,
	);
	const own = apply.ownSoundOf(clipId);
	const soundFrom = async (path: string, label: string) => {
		// The length must be known before the clip changes, as it becomes `contentDurationSec`.
		// Trim and offset go to zero, or the new song would start where the old one was cut.
		const { duration } = await session.engine.compositorProbe(localBase + path);
		return {
			label,
			audioFilePath: path,
			trimStartSec: 0,
			contentOffsetSec: 0,
			contentDurationSec: duration,
		};
	};
	return (
		<CatalogPanel
			label={appStrings.audio}
			path={trackCatalogs.audioClips}
			hasNone={false}
			chosen={file && catalogId(file)}
			onChoose={async (chosen, signal) => {
				const path = chosen && itemFiles(chosen)[0];
				// A tap on what is chosen leads back to the template's own. Its film is cut to a part
				// of that song, which nobody would find in the whole one.
				const isOwn =
					!path || catalogId(path) === catalogId(own?.audioFilePath ?? "");
				const sound = isOwn ? own : await soundFrom(path, englishName(chosen));
				// Measuring takes time, and the choice may have been called off meanwhile. Without
				// a sound of the template's own there is nothing to go back to.
				if (signal.aborted || !sound) return;
				session.tryOut((project) => {
					const now = findItem(project, clipId)?.item.audioFilePath;
					// The same file leaves the project as it is, with the trim it has.
					return now === sound.audioFilePath
						? project
						: changeItem(project, clipId, (item) => ({ ...item, ...sound }));
				});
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
