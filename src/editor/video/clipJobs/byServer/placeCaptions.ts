import type { AppJob, JobInput, JobOwner } from "../../../../jobs/appJob.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import {
	copyLocalFile,
	localContentOf,
	openLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { areCaptions } from "../../../../project/captions.ts";
import { clipVersionFolder } from "../../../../project/clips/clipFiles.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import { effectContents } from "../../../looks/effectContents.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { animationAspect } from "../../timeline/canvas/animationAspect.ts";
import {
	type HeardCaption,
	heardCaptionsIn,
} from "../../timeline/captions/heardCaptions.ts";
import { withCaptions } from "../../timeline/captions/withCaptions.ts";
import { type FilmSteps, nearestStep } from "../filmSteps.ts";
import { HeardFilm } from "./heardFilm.ts";

/** What is said in a clip, for its captions. */
export interface CaptionsJob extends AppJob {
	owner: Extract<JobOwner, { kind: "captions" }>;
	files: { sound: JobInput };
}

/**
 * Lays captions over a clip and the pieces that were cut off it since, as one undo step.
 * Gives the path of the film that speaks; nothing when no step shows it any more.
 */
export async function placeCaptions(
	film: FilmSteps,
	job: CaptionsJob,
): Promise<string | undefined> {
	const { owner, files, outputPath } = job;
	const { style, font } = owner;
	const { part } = files.sound;
	const lines = heardCaptionsIn(await (await openLocalFile(outputPath)).text());
	await effectContents.load([style]);
	const aspect = animationAspect(effectContents.text(style));
	const speech = speechOf(film, job);
	const index = nearestStep(film.steps, (step) => speech.in(step).length > 0);
	const step = film.steps.snapshots[index];
	const [first] = step ? speech.in(step) : [];
	if (!step || !first) return undefined;
	const ids = new Map<string, string>();
	const idFor = (clipId: string) => {
		const id = ids.get(clipId) ?? film.takeId("overlay");
		ids.set(clipId, id);
		return id;
	};
	const addTo = (project: ProjectState) =>
		speech.in(project).reduce(
			(project, { clip: { clipId }, beginSec }) =>
				withCaptions(project, {
					captionsId: idFor(clipId),
					clipId,
					lines: movedBy(lines, (part?.[0] ?? 0) - beginSec),
					style,
					font,
					aspect,
					label: appStrings.captions,
				}),
			project,
		);
	const captioned = addTo(step);
	// The clip shows nothing any more in which somebody speaks.
	if (captioned === step) return undefined;
	// The app may have been closed before it could forget the job.
	if (wordsOn(captioned) === wordsOn(step)) await film.whenStored();
	else
		await film.insertStep(index, `captions ${idFor(first.clip.clipId)}`, addTo);
	const { clipId, activeVersion } = first.clip;
	const folder = clipVersionFolder(clipId, activeVersion, film.projectFolder);
	await copyLocalFile(outputPath, `${folder}subtitle_preview.json`);
	return new ItemFiles(film.projectFolder).mediaPath(first.clip);
}

/** Where somebody speaks, after all that the film's steps tell. */
export function speechOf(
	{ projectFolder, steps }: Pick<FilmSteps, "projectFolder" | "steps">,
	{ owner, files }: CaptionsJob,
): HeardFilm {
	const media = new ItemFiles(projectFolder);
	const heard = localContentOf(files.sound.path);
	const begins = { ...(heard && { [heard]: 0 }), ...owner.begins };
	return new HeardFilm(
		{ clipIds: owner.clipIds, begins },
		steps.snapshots,
		(clip) => localContentOf(media.mediaPath(clip)),
	);
}

/** All captions of a film, where they begin, and how they look. */
const wordsOn = ({ textClips }: ProjectState): string =>
	textClips
		.filter(areCaptions)
		.map(({ startSec, lottieAssetPath, fontFamily, captionCues }) => {
			const words = captionCues?.map(({ text }) => text);
			return JSON.stringify([startSec, lottieAssetPath, fontFamily, words]);
		})
		.sort()
		.join();

const movedBy = (lines: readonly HeardCaption[], sec: number): HeardCaption[] =>
	lines.map(({ startSec, endSec, text, wordTimes }) => ({
		startSec: startSec + sec,
		endSec: endSec + sec,
		text,
		wordTimes: wordTimes.map((time) => time + sec),
	}));
