import type { KeyboardEvent } from "react";
import { findItem } from "../../../../project/projectDocument.ts";
import { itemEndSec } from "../../../../project/timelineItem.ts";
import { formatTenths } from "../../../../ui/formatTenths.ts";
import { say } from "../../../../ui/overlay/said.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { lastMomentSec } from "../../timeline/tracks/mainTrack.ts";
import type { ItemEdge } from "../gestures/itemDrags.ts";

const stepSec = 0.1;

/** What screen readers call the keys that `moveByKey` hears. */
export const movingKeys =
	"Shift+ArrowLeft Shift+ArrowRight Shift+ArrowUp Shift+ArrowDown";

/** Arrow keys with Shift bring an item to another time or lane, as a finger does that holds it. */
export function moveByKey(
	session: EditorSession,
	clipId: string,
	event: KeyboardEvent,
): void {
	const steps = event.shiftKey && arrows[event.key];
	const item = findItem(session.project.value, clipId)?.item;
	if (!steps || !item || session.toolbox.open.value) return;
	event.preventDefault();
	const drag = dragByKey(session, clipId);
	const [later, down] = steps;
	if (down) drag.stepLane(down);
	else drag.moveTo(item.startSec + later * stepSec);
	void drag.end();
	const moved = findItem(session.project.value, clipId)?.item;
	if (later && moved) say(formatTenths(moved.startSec));
}

/** Arrow keys make the selected item longer or shorter; the picture shows the cut. */
export function trimByKey(
	session: EditorSession,
	clipId: string,
	edge: ItemEdge,
	event: KeyboardEvent,
): void {
	const [later] = arrows[event.key] ?? [0];
	const item = findItem(session.project.value, clipId)?.item;
	// What an open tool changes is kept or dropped as a whole.
	if (!later || !item || session.toolbox.open.value) return;
	event.preventDefault();
	const drag = dragByKey(session, clipId);
	const way = later * stepSec;
	if (edge === "start") drag.trimStartTo(item.startSec + way);
	else drag.trimEndTo(itemEndSec(item) + way);
	void drag.end();
	const cut = findItem(session.project.value, clipId)?.item ?? item;
	void session.playback.seek(
		edge === "start" ? cut.startSec : itemEndSec(cut) - lastMomentSec,
	);
}

const arrows: Partial<
	Record<string, readonly [later: -1 | 0 | 1, down: -1 | 0 | 1]>
> = {
	ArrowLeft: [-1, 0],
	ArrowRight: [1, 0],
	ArrowUp: [0, -1],
	ArrowDown: [0, 1],
};

const dragByKey = (session: EditorSession, clipId: string) =>
	session.dragItem(clipId, {
		isGroupCollapsed: !session.focusedGroup.value,
		isByKey: true,
	});
