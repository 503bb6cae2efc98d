/*
 * Runs one erasing job over a part of a clip and tells the user how it went. A film eraser is
 * started, and changePictures gets three callbacks: one prepares, one changes a picture, one
 * checks the outcome. They share the variables declared before the try: the change callback notes
 * the start and sets the mask, the check callback turns the eraser's figures into an error or a
 * lost time, and the code after the job picks a message from these.
 */
import type { Size } from "../../../../../engine/render/placement.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { startFilmEraser } from "../../../../native/filmEraser.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import type { Feature } from "../../../../project/feature.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import { showMessageDialog } from "../../../../ui/overlay/questions.tsx";
import { showErrorToast } from "../../../../ui/overlay/toasts.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import { peopleIn } from "../../../mask/peopleIn.ts";
import { changePictures } from "../../clipJobs/byPhone/changePictures.ts";
import { sayWhereToLook } from "../../clipJobs/sayWhereToLook.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { type FacesAt, facesInClip } from "./facesInClip.ts";
import { LastingText } from "./lastingText.ts";
import { lookAhead } from "./lookAhead.ts";
import { textsAsShown } from "./textsAsShown.ts";

/** What is still seen so soon wasn't lost on its way: it was never known well. */
const soonSec = 1;

interface ErasedThing {
	clipId: string;
	/** For photos it means nothing. */
	range: Range;
	tool: Feature;
	title: string;
	/** Covers what shall go, as `picture` shows it. */
	mask: HTMLCanvasElement;
	picture: HTMLCanvasElement;
}

/** Takes something away from a part of a clip, beside the editing; false when it is still there. */
export async function eraseFromClip(
	session: EditorSession,
	{ mask, picture, ...job }: ErasedThing,
): Promise<boolean> {
	const eraser = startFilmEraser();
	/** As large as the film's pictures. */
	const setThing = async ({ width, height }: Size) => {
		// Each call makes a new bitmap at the film's size, so the face search and the eraser don't
		// share one.
		const seen = () =>
			createImageBitmap(picture, {
				resizeWidth: width,
				resizeHeight: height,
				resizeQuality: "high",
			});
		const people = await peopleIn(
			async () => modelEngine.calls.findFaces(await seen()),
			seen,
		);
		const covered = await createImageBitmap(mask);
		const kind = job.tool === "textEraser" ? "text" : "thing";
		await eraser.calls.setThing(covered, await seen(), people, kind);
	};
	const clip = findItem(session.project.value, job.clipId)?.item;
	// Left undefined for things, and every later use of it is guarded by that: no rereading, no
	// limit for faces.
	const text =
		clip && job.tool === "textEraser"
			? new LastingText(mask, textsAsShown(clip))
			: undefined;
	// Holds the promise and not a flag, so setThing runs once, with the size of the first picture,
	// and later pictures wait for the same result.
	let isSet: Promise<void> | undefined;
	let facesAt: FacesAt | undefined;
	let startSec: number | undefined;
	let lostSec: number | undefined;
	let isDoubtful = false;
	try {
		const isGone = await changePictures(session, {
			...job,
			// Whoever erases a thing may mean somebody; nobody means the face behind a text.
			prepare: async (media, range, control) => {
				if (text) facesAt = await facesInClip(media, range, control);
				else await lookAhead(eraser, media, range, control);
			},
			change: async (picture, timeSec) => {
				startSec ??= timeSec;
				isSet ??= setThing(picture);
				await isSet;
				// Undefined for a thing, as faces are looked for only when a text goes.
				const faces = facesAt?.(timeSec);
				const erased = await eraser.calls.erase(picture, timeSec, faces);
				await text?.read(erased, timeSec);
				return erased;
			},
			check: async () => {
				const erasure = await eraser.calls.erasure();
				const { erased, sought, overFaces, lostSec: lost } = erasure;
				({ isDoubtful } = erasure);
				if (!erased) throw new UserMessageError(appStrings.nothingErased);
				// With 20 erased, 11 over faces end the job here, while 10 let it go on.
				if (text && overFaces > erased / 2)
					throw new UserMessageError(appStrings.textOverFace);
				// Infinity stands for "not seen again", so the earlier of both times wins and a
				// missing one doesn't count.
				const seenSec = Math.min(
					lost ?? Number.POSITIVE_INFINITY,
					text?.firstSec ?? Number.POSITIVE_INFINITY,
				);
				if (seenSec === Number.POSITIVE_INFINITY) return;
				// With 10 sought, 4 erased are too few and 5 are enough; from there on the result
				// is kept and the user is told where it ends.
				if (erased < sought / 2 || text?.isMostlyThere)
					throw new UserMessageError(appStrings.cantErase);
				lostSec = seenSec;
				session.jobs.failures++;
			},
		});
		const { clipId, title } = job;
		// For a part that starts at 4 seconds, a loss at 4.6 asks for a better mark, one at 7
		// points to that place.
		if (lostSec !== undefined && lostSec < (startSec ?? 0) + soonSec)
			await showMessageDialog({ title, message: appStrings.markWhereClear });
		else if (lostSec !== undefined)
			await sayWhereToLook(
				session,
				clipId,
				lostSec,
				title,
				appStrings.erasedUntil,
			);
		else if (isGone && isDoubtful) void showErrorToast(appStrings.hardToFill);
		return isGone;
	} catch (error) {
		await handleProcessUiError(error);
		// The error has been handled by now, so callers learn of it by false and not by a
		// rejection.
		return false;
	} finally {
		// Comes after the dialogs, too, since they are awaited inside the try.
		eraser.end();
	}
}
