import { useRef, useState } from "react";
import { readAppFileString } from "../../../../backend/storage/storageFiles.ts";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import {
	catalogId,
	englishName,
	itemFiles,
} from "../../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import {
	drawnSections,
	styleCatalog,
} from "../../../../media/style/restyleMedia.ts";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import type { ClipStyle } from "../../clipJobs/pendingJobs.ts";
import { restyleClip } from "../../clipJobs/restyleClip.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import type { PanelTool } from "../tool.ts";

/** Draws a clip as a drawing, a painting or whatever else its pictures can be made of. */
export const aiStyles: PanelTool = {
	name: "aiEditCommon",
	icon: "aiEditCommon",
	caption: () => appStrings.styles,
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	makesVersion: true,
	isolatesItem: true,
	hidesTimeline: true,
	Panel: StylesPanel,
};

function StylesPanel() {
	const session = useEditorSession();
	const [clipId] = useState(session.selectedId.value);
	const [style, setStyle] = useState<ClipStyle>();
	const hasPlayed = useRef(false);
	useWhenKept(session.toolbox, async () => {
		if (style && clipId !== undefined)
			await restyleClip(session, { clipIds: [clipId], again: { style } });
	});
	return (
		<CatalogPanel
			label={appStrings.styles}
			path={styleCatalog}
			sections={drawnSections}
			chosen={style && catalogId(style.path)}
			tileSize={{ width: 72 }}
			onChoose={async (item, signal) => {
				const [path = ""] = item ? itemFiles(item) : [];
				const shader = path ? await readAppFileString(path) : undefined;
				if (signal.aborted) return;
				setStyle(item && { path, prompt: englishName(item) });
				session.engine.compositorStyleIsolatedClip(shader);
				const clip = session.selectedItem;
				if (hasPlayed.current || !clip || !item) return;
				hasPlayed.current = true;
				await session.playback.playPreviewRange(
					clip.startSec,
					Math.min(3, clip.durationSec),
				);
			}}
		/>
	);
}
