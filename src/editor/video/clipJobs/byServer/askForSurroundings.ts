import { startJob } from "../../../../jobs/startJob.ts";
import { localContentOf } from "../../../../platform/files/localFiles.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { pictureStanding } from "../../../../ui/standing.ts";
import { type AreaAround, turnedAround } from "../../../expand/beyondSides.ts";
import { pictureWithRoom } from "../../../expand/pictureWithRoom.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { turnsToUpright } from "../../timeline/canvas/clipStanding.ts";
import { pictureInSight } from "../byPhone/pictureInSight.ts";
import { mustBeIdle } from "../mustBeIdle.ts";

/** Models make no more pixels than this at a time. */
const mostPixels = 1536 * 1024;

/**
 * Has the server paint what the picture in sight shows beyond its sides. The clip then plays in
 * the middle of that (see `surroundClip`).
 */
export async function askForSurroundings(
	session: EditorSession,
	clip: TimelineItem,
	area: AreaAround,
	/** What the user has seen that it costs. */
	seenPrice: number,
): Promise<void> {
	const { projectFolder } = session;
	const { clipId } = clip;
	const pixels = mostPixels / (area.width * area.height);
	const seen = await pictureInSight(session, clip, pixels);
	await mustBeIdle(projectFolder, clipId);
	const path = new ItemFiles(projectFolder).mediaPath(clip);
	const turns = turnsToUpright(clip);
	const around = { area, content: localContentOf(path), turns };
	// A model goes on with a street better where that doesn't stand on end.
	const shown = pictureStanding(seen, { turns, isMirrored: false });
	let shownArea = area;
	for (let turn = 0; turn < turns; turn++) shownArea = turnedAround(shownArea);
	await startJob({
		feature: "outPaint",
		route: "/image/outPaint",
		files: await pictureWithRoom(shown, shownArea),
		options: {},
		seenPrice,
		owner: { kind: "clip", projectFolder, clipIds: [clipId], around },
	});
}
