import { appStrings } from "../../../../l10n/appStrings.ts";
import { startFilmEraser } from "../../../../native/filmEraser.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import type { Feature } from "../../../../project/feature.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import { formatMinutesSeconds } from "../../../../ui/formatMinutesSeconds.ts";
import { showMessageDialog } from "../../../../ui/overlay/questions.tsx";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import { peopleIn } from "../../../mask/peopleIn.ts";
import { changePictures, playedSecAt } from "../../clipJobs/changePictures.ts";
import type { EditorSession } from "../../session/editorSession.ts";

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
	const seen = () => createImageBitmap(picture);
	const setThing = async () => {
		const people = await peopleIn(
			async () => modelEngine.calls.findFaces(await seen()),
			seen,
		);
		const covered = await createImageBitmap(mask);
		const kind = job.tool === "textEraser" ? "text" : "thing";
		await eraser.calls.setThing(covered, await seen(), people, kind);
	};
	let isSet: Promise<void> | undefined;
	let lostSec: number | undefined;
	try {
		const isGone = await changePictures(session, {
			...job,
			change: async (picture, timeSec) => {
				isSet ??= setThing();
				await isSet;
				return eraser.calls.erase(picture, timeSec);
			},
			check: async () => {
				const { erased, sought, lostSec: lost } = await eraser.calls.erasure();
				if (!erased) throw new UserMessageError(appStrings.nothingErased);
				if (lost === undefined) return;
				if (erased < sought / 2)
					throw new UserMessageError(appStrings.movesTooMuch);
				lostSec = lost;
				session.jobs.failures++;
			},
		});
		const clip = findItem(session.project.value, job.clipId)?.item;
		if (lostSec === undefined || !clip) return isGone;
		const sec = clip.startSec + playedSecAt(clip, lostSec);
		await showMessageDialog({
			title: job.title,
			message: appStrings.erasedUntil({ time: formatMinutesSeconds(sec) }),
		});
		return isGone;
	} catch (error) {
		await handleProcessUiError(error);
		return false;
	} finally {
		eraser.end();
	}
}
