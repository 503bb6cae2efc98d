import { useEffect, useRef, useState } from "react";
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
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { useWhenKept } from "../../../tools/useWhenKept.ts";
import { drawnMediaOf, plainAgain } from "../../clipJobs/byPhone/plainMedia.ts";
import { restyleClip } from "../../clipJobs/byPhone/restyleClip.ts";
import type { ClipStyle } from "../../clipJobs/pendingJobs.ts";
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
	const [clip] = useState(session.selectedItem);
	/** The style that the clip has already; another one begins from what it was drawn from. */
	const [before, setBefore] = useState<string>();
	const [reading] = useState(async () => clip && drawnMediaOf(session, clip));
	const plain = useRef<ReturnType<typeof plainAgain>>(undefined);
	const [chosen, setChosen] = useState<{ style?: ClipStyle }>();
	const hasPlayed = useRef(false);
	useEffect(() => {
		reading.then((drawn) => setBefore(drawn?.style), handleProcessUiError);
	}, [reading]);
	useWhenKept(session.toolbox, async () => {
		const style = chosen?.style;
		if (style && clip)
			await restyleClip(session, { clipIds: [clip.clipId], again: { style } });
	});
	const { style } = chosen ?? {};
	return (
		<CatalogPanel
			label={appStrings.styles}
			path={styleCatalog}
			sections={drawnSections}
			chosen={chosen ? style && catalogId(style.path) : before}
			tileSize={{ width: 72 }}
			onChoose={async (item, signal) => {
				const [path = ""] = item ? itemFiles(item) : [];
				const isBefore = before !== undefined && catalogId(path) === before;
				const shader =
					path && !isBefore ? await readAppFileString(path) : undefined;
				const drawn = isBefore ? undefined : await reading;
				if (clip && drawn) plain.current ??= plainAgain(session, clip, drawn);
				const change = drawn && (await plain.current);
				if (signal.aborted) return;
				session.tryOut(change ?? ((project) => project));
				await session.sync.scheduleTimelineSync();
				if (signal.aborted) return;
				session.engine.compositorStyleIsolatedClip(shader);
				if (isBefore) return setChosen(undefined);
				setChosen({ style: item && { path, prompt: englishName(item) } });
				const { selectedItem } = session;
				if (hasPlayed.current || !selectedItem || !item) return;
				hasPlayed.current = true;
				await session.playback.playPreviewRange(
					selectedItem.startSec,
					Math.min(3, selectedItem.durationSec),
				);
			}}
		/>
	);
}
