import { useEffect, useState } from "react";
import { isOnSide } from "../../../../engine/protocol/standing.ts";
import { priceFor } from "../../../jobs/priceFor.ts";
import { ValueNotifier } from "../../../platform/notifier.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { type AreaAround, wholePhoto } from "../../expand/beyondSides.ts";
import { useExpansion } from "../../expand/useExpansion.tsx";
import { OnPicture } from "../../tools/OnPicture.tsx";
import { usePriceOfKeeping } from "../../tools/usePriceOfKeeping.ts";
import { useWhenKept } from "../../tools/useWhenKept.ts";
import { askForSurroundings } from "../clipJobs/byServer/askForSurroundings.ts";
import { standingOf } from "../timeline/canvas/clipStanding.ts";
import { useEditorSession } from "../useEditorSession.ts";
import { ClipInSight } from "./eraser/ClipInSight.tsx";
import styles from "./outPaint.module.css";
import type { PanelTool } from "./tool.ts";

const route = "/image/outPaint";

/** Lets a clip go on beyond its sides, as far as a frame reaches. */
export const outPaint: PanelTool = {
	name: "outPaint",
	icon: "outpaint",
	route,
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	makesVersion: true,
	isolatesItem: true,
	hidesTimeline: true,
	Panel: () => {
		const { selectedItem } = useEditorSession();
		const [clip] = useState(selectedItem);
		return clip ? <OutPaintPanel clip={clip} /> : null;
	},
};

function OutPaintPanel({ clip }: { clip: TimelineItem }) {
	const session = useEditorSession();
	const [place] = useState(() => new ValueNotifier<HTMLElement | null>(null));
	const [size, setSize] = useState({
		width: clip.sourceWidth || 1,
		height: clip.sourceHeight || 1,
	});
	const [shown] = useState(() => new ValueNotifier<AreaAround>(wholePhoto));
	const { beyond, room, frame, margin, shapes } = useExpansion(
		size,
		(room) => {
			shown.value = room;
		},
		isOnSide(standingOf(clip)),
	);
	useEffect(() => {
		if (room) shown.value = room;
	}, [shown, room]);
	const seenPrice = beyond ? priceFor(route) : 0;
	usePriceOfKeeping(session.toolbox, seenPrice);
	useWhenKept(session.toolbox, async () => {
		if (beyond) await askForSurroundings(session, clip, beyond, seenPrice);
	});
	return (
		<div className={styles.panel}>
			<ClipInSight
				clip={clip}
				place={place}
				room={shown}
				onShown={({ width, height }) => setSize({ width, height })}
			/>
			<OnPicture toolbox={{ picture: place }}>{frame}</OnPicture>
			{margin}
			{shapes}
		</div>
	);
}
