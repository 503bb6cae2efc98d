import { useEffect, useRef, useState } from "react";
import { CatalogPanel } from "../../../../content/catalog/CatalogPanel.tsx";
import {
	catalogId,
	itemFiles,
} from "../../../../content/catalog/catalogItem.ts";
import type { MediaItem } from "../../../../content/catalog/contentData.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { changeItem, findItem } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { Tabs } from "../../../../ui/components/Tabs.tsx";
import { useValueOf } from "../../../../ui/useNotifier.ts";
import { effectContents } from "../../../looks/effectContents.ts";
import {
	type AnimationPart,
	animationFile,
	animationParts,
	animationSpan,
	setAnimation,
} from "../../timeline/times/clipAnimations.ts";
import { useEditorSession } from "../../useEditorSession.ts";
import { AnimationTime } from "../controls/AnimationTime.tsx";
import { withClipInSight } from "../controls/clipInSight.tsx";
import type { PanelTool } from "../tool.ts";
import styles from "./animations.module.css";

/** How a clip or overlay comes in, goes out, and moves in between. */
export const animations: PanelTool = {
	name: "animations",
	editName: "animation clip",
	icon: "animations",
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	Panel: withClipInSight(AnimationsPanel),
};

const movesFirst = ["Moves", "Loops"];
const loopsFirst = ["Loops", "Moves"];

function AnimationsPanel() {
	const session = useEditorSession();
	const [clipId] = useState(session.selectedId.value ?? "");
	const item = useValueOf(
		session.project,
		(project) => findItem(project, clipId)?.item,
	);
	const [part, setPart] = useState(
		() =>
			animationParts.find((part) => item && animationFile(item, part)) ??
			"start",
	);
	const [opened] = useState({ item });
	/** Where the film stood before an animation was played. */
	const leftSec = useRef<number>(undefined);
	useEffect(
		() => () =>
			queueMicrotask(async () => {
				// Without a change, the film stands where it stood.
				if (session.selectedItem !== opened.item) return;
				const { playback } = session;
				await playback.stopPreviewPlayback({ restorePlayhead: true });
				if (leftSec.current !== undefined) await playback.seek(leftSec.current);
			}),
		[session, opened],
	);
	if (!item) return null;
	const file = animationFile(item, part);

	const play = (changed: TimelineItem, part: AnimationPart) => {
		const { playback } = session;
		const [from, to] = animationSpan(changed, part).map(
			(time) => changed.startSec + time,
		) as [number, number];
		// The playhead returns to where there is something to see.
		const time = playback.playhead.value;
		leftSec.current ??= time;
		const isInside = from <= time && time <= to;
		// The very end shows what comes after it.
		const arrived = Math.min(to, itemEndSec(changed) - 0.001);
		if (isInside && part !== "combo")
			void playback.seek(part === "start" ? arrived : from);
		void playback.playPreviewRange(from, to - from);
	};
	const change = (to: (item: TimelineItem) => TimelineItem) => {
		session.change((project) => changeItem(project, clipId, to));
		const changed = findItem(session.project.value, clipId)?.item;
		if (changed && animationFile(changed, part)) play(changed, part);
		else void session.playback.stopPreviewPlayback({ restorePlayhead: true });
	};
	const choose = async (chosen: MediaItem | undefined, signal: AbortSignal) => {
		const [path] = chosen ? itemFiles(chosen) : [];
		if (path) await effectContents.load([path]);
		if (signal.aborted) return;
		if (path && !effectContents.text(path))
			throw new Error(`${path} holds no animation`);
		const name = path?.slice(path.lastIndexOf("/") + 1);
		const filePath = name && `cache/animations/${name}`;
		change((item) => setAnimation(item, part, filePath));
	};
	const labels = {
		start: appStrings.animationIn,
		end: appStrings.animationOut,
		combo: appStrings.animationCombo,
	};
	return (
		<div className={styles.panel}>
			<AnimationTime
				key={`time ${part}`}
				item={item}
				part={part}
				disabled={!file}
				onChange={change}
			/>
			<Tabs
				label={appStrings.animations}
				segmented
				selected={part}
				onSelect={(part) => {
					setPart(part);
					if (animationFile(item, part)) play(item, part);
				}}
				tabs={animationParts.map((id) => ({ id, label: labels[id] }))}
			/>
			<CatalogPanel
				key={part}
				label={labels[part]}
				path="packages/gui_editor_video/assets/animations/config.json"
				sections={part === "combo" ? loopsFirst : movesFirst}
				layout="grid"
				chosen={file && catalogId(file)}
				onChoose={choose}
			/>
		</div>
	);
}
