import { useState } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import {
	catalogId,
	englishName,
	itemFiles,
} from "../../../../content/catalog/catalogItem.ts";
import type { MediaItem } from "../../../../content/catalog/contentData.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import { PanelRows } from "../../../tools/PanelRows.tsx";
import { soundAtPlayhead, withSound } from "../../sound/soundItem.ts";
import { trackCatalogs } from "../../trackCatalogs.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { useSelectWhenKept } from "../controls/useSelectWhenKept.ts";
import type { PanelTool } from "../tool.ts";
import { UnmuteButton } from "./UnmuteButton.tsx";

/** Music and short sounds: a tap plays one under the film, in time with the picture. */
export const addAudio: PanelTool = {
	name: "addAudio",
	icon: "addAudio",
	worksUnselected: true,
	Panel: MusicPanel,
	title: () => appStrings.addAudio,
};

function MusicPanel() {
	const session = useEditorSession();
	const [sound] = useState(() => ({ clipId: "" }));
	const file = useValueOf(
		session.project,
		(project) => findItem(project, sound.clipId)?.item.audioFilePath,
	);
	useSelectWhenKept(sound.clipId);
	const choose = async (item: MediaItem | undefined, signal: AbortSignal) => {
		await session.playback.stopPreviewPlayback({ restorePlayhead: true });
		const path = item && itemFiles(item)[0];
		if (!path) return session.tryOut((project) => project);
		sound.clipId ||= session.takeId("audio");
		const added = await soundAtPlayhead(session, {
			...sound,
			path,
			label: englishName(item),
		});
		if (signal.aborted) return;
		session.tryOut((project) => withSound(project, added));
		await session.playback.playPreviewRange(added.startSec, added.durationSec);
	};
	return (
		<PanelRows>
			<UnmuteButton />
			<CatalogPanel
				label={appStrings.addAudio}
				path={trackCatalogs.audioClips}
				chosen={file && catalogId(file)}
				onChoose={choose}
				tileSize={{ width: 74 }}
			/>
		</PanelRows>
	);
}
