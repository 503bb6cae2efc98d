import { useEffect, useRef, useState } from "react";
import { readAppFileString } from "../../../../backend/storage/storageFiles.ts";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import {
	englishName,
	itemFiles,
	itemId,
} from "../../../../content/catalog/catalogItem.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import {
	drawnSections,
	styleCatalog,
} from "../../../../media/style/restyleMedia.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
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
	onKeep: (session, clipId) => {
		if (!chosenStyle) return;
		const again = { style: chosenStyle };
		restyleClip(session, { clipIds: [clipId], again }).catch(
			handleProcessUiError,
		);
	},
	Panel: StylesPanel,
};

/** As the open panel has it. */
let chosenStyle: ClipStyle | undefined;

function StylesPanel() {
	const session = useEditorSession();
	const [chosen, setChosen] = useState<string>();
	const hasPlayed = useRef(false);
	useEffect(() => {
		chosenStyle = undefined;
	}, []);
	return (
		<CatalogPanel
			label={appStrings.styles}
			path={styleCatalog}
			sections={drawnSections}
			chosen={chosen}
			tileSize={{ width: 72 }}
			onChoose={async (item, signal) => {
				const [path = ""] = item ? itemFiles(item) : [];
				const shader = path ? await readAppFileString(path) : undefined;
				if (signal.aborted) return;
				chosenStyle = item && { path, prompt: englishName(item) };
				setChosen(item && itemId(item));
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
