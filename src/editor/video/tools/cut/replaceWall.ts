import type { Around } from "../../../../../engine/models/filmSubject/aroundSubject.ts";
import { upright } from "../../../../../engine/protocol/standing.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { startBackdropEngine } from "../../../../native/backdropEngine.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import { isPicture } from "../../../../project/timelineItem.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { pictureStanding, wayBack } from "../../../../ui/standing.ts";
import { changePictures } from "../../clipJobs/byPhone/changePictures.ts";
import { sayWhereToLook } from "../../clipJobs/sayWhereToLook.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { standingOf } from "../../timeline/canvas/clipStanding.ts";
import { GreenRoom } from "./greenRoom.ts";

/** Gives a part of a clip another background, beside the editing; false when it still has its own. */
export async function replaceWall(
	session: EditorSession,
	clipId: string,
	backdrop: ImageBitmap,
	range: Range,
): Promise<boolean> {
	const engine = startBackdropEngine();
	const clip = findItem(session.project.value, clipId)?.item;
	const isWhole = range[1] - range[0] > (clip?.durationSec ?? 0) - 0.01;
	return inGreenRoom(session, clipId, async (room, asShown) => {
		let isReady: Promise<void> | undefined;
		return changePictures(session, {
			clipId,
			tool: "cut",
			title: appStrings.cutout,
			range,
			// The new background may be green, too; elsewhere the wall may still be there.
			alongWith: (item) =>
				isWhole ? { ...item, chromaKeyTransparent: false } : item,
			change: asShown(async (picture, timeSec, signal) => {
				isReady ??= engine.calls.setBackdrop(backdrop);
				await isReady;
				const subject = await room.alone(picture, timeSec, { signal });
				return engine.calls.replaceWall(subject, room.hasWall);
			}),
			check: async () => stopExport(session, room),
		});
	}).finally(() => engine.end());
}

/** Draws around the subject of a part of a clip, beside the editing. */
export async function drawAroundSubject(
	session: EditorSession,
	clipId: string,
	around: Around,
	range: Range,
): Promise<boolean> {
	return inGreenRoom(session, clipId, (room, asShown) =>
		changePictures(session, {
			clipId,
			tool: "cut",
			title: appStrings[around],
			range,
			change: asShown((picture, timeSec, signal) =>
				room.around(picture, around, timeSec, { signal }),
			),
		}),
	);
}

/**
 * Leaves nothing but the subject of a clip, so that the film behind it is seen. Films can't be
 * see-through: there, a green wall comes behind it, which is not shown.
 */
export async function isolateSubject(
	session: EditorSession,
	clipId: string,
): Promise<boolean> {
	return inGreenRoom(session, clipId, (room, asShown) =>
		changePictures(session, {
			clipId,
			tool: "cut",
			title: appStrings.cutout,
			change: asShown((picture, timeSec, signal) =>
				room.isPhoto
					? room.aloneOnPhoto(picture, { signal })
					: room.before(picture, timeSec, { signal }),
			),
			check: async () => stopExport(session, room),
			alongWith: (item) =>
				isPicture(item) ? item : { ...item, chromaKeyTransparent: true },
		}),
	);
}

type Change = Parameters<typeof changePictures>[1]["change"];

/**
 * Has a room for as long as the work takes; tells the user when that fails. `asShown` hands over
 * pictures as the film shows them, turned or mirrored: a background has to stand upright there.
 */
async function inGreenRoom(
	session: EditorSession,
	clipId: string,
	work: (
		room: GreenRoom,
		asShown: (change: Change) => Change,
	) => Promise<boolean>,
): Promise<boolean> {
	const clip = findItem(session.project.value, clipId)?.item;
	const room = new GreenRoom(clip !== undefined && isPicture(clip));
	const standing = clip ? standingOf(clip) : upright;
	const asShown =
		(change: Change): Change =>
		async (picture, ...moment) => {
			const shown = pictureStanding(picture, standing);
			return pictureStanding(await change(shown, ...moment), wayBack(standing));
		};
	try {
		const isDone = await work(room, asShown);
		const { emptyAtSec, poorAtSec } = room;
		const tell = (sec: number, message: (when: { time: string }) => string) =>
			sayWhereToLook(session, clipId, sec, appStrings.cutout, message);
		if (isDone && poorAtSec !== undefined)
			await tell(poorAtSec, appStrings.cutNotWhole);
		else if (isDone && emptyAtSec !== undefined)
			await tell(emptyAtSec, appStrings.nobodyCutOut);
		return isDone;
	} catch (error) {
		handleProcessUiError(error);
		return false;
	} finally {
		room.end();
	}
}

/** Whoever saves the film may want to look at it first. */
function stopExport(
	{ jobs }: EditorSession,
	{ emptyAtSec, poorAtSec }: GreenRoom,
): void {
	if (emptyAtSec !== undefined || poorAtSec !== undefined) jobs.failures++;
}
