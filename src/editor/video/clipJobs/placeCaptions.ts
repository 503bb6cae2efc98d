import type { AppJob, JobInput, JobOwner } from "../../../jobs/appJob.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { openLocalFile } from "../../../platform/files/localFiles.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { effectContents } from "../../looks/effectContents.ts";
import { ItemFiles } from "../sync/itemFiles.ts";
import { animationAspect } from "../timeline/animationAspect.ts";
import {
	type CaptionLine,
	captionLinesIn,
} from "../timeline/captions/captionLines.ts";
import { withCaptions } from "../timeline/captions/withCaptions.ts";
import { hasLengthOf } from "../timeline/filmPart.ts";
import { type FilmSteps, nearestStep } from "./filmSteps.ts";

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
	{ owner, files, outputPath }: CaptionsJob,
): Promise<string | undefined> {
	const { clipIds, style } = owner;
	const piecesOf = ({ videoClips }: ProjectState) =>
		videoClips.filter(({ clipId }) => clipIds.includes(clipId));
	const index = nearestStep(film.steps, (step) => piecesOf(step).length > 0);
	const step = film.steps.snapshots[index];
	if (!step) return undefined;
	const [first] = piecesOf(step) as [TimelineItem];
	const lines = captionLinesIn(await (await openLocalFile(outputPath)).text());
	await effectContents.load([style]);
	const aspect = animationAspect(effectContents.text(style));
	const ids = new Map(
		clipIds.map((clipId) => [clipId, film.takeId("overlay")]),
	);
	const addTo = (project: ProjectState) =>
		piecesOf(project).reduce(
			(project, piece) =>
				withCaptions(project, {
					captionsId: ids.get(piece.clipId) as string,
					clipId: piece.clipId,
					lines: linesIn(piece, lines, files.sound),
					style,
					aspect,
					label: appStrings.captions,
				}),
			project,
		);
	// The app may have been closed before it could forget the job.
	if (wordsOn(addTo(step)) === wordsOn(step)) await film.whenStored();
	else await film.insertStep(index, `captions ${ids.get(first.clipId)}`, addTo);
	return new ItemFiles(film.projectFolder).mediaPath(first);
}

/** All captions of a film, and how they look. */
const wordsOn = ({ textClips }: ProjectState): string =>
	textClips
		.filter(({ captionCues }) => captionCues?.length)
		.map(({ lottieAssetPath, captionCues }) =>
			JSON.stringify([lottieAssetPath, captionCues?.map(({ text }) => text)]),
		)
		.sort()
		.join();

/** With the times of the piece's file: that may hold only the part by now that was sent. */
function linesIn(
	{ contentDurationSec }: TimelineItem,
	lines: readonly CaptionLine[],
	{ part }: JobInput,
): CaptionLine[] {
	const isPartOnly = part && hasLengthOf(part, contentDurationSec);
	const fromSec = part && !isPartOnly ? part[0] : 0;
	return lines.map(({ startSec, endSec, text, wordTimes }) => ({
		startSec: startSec + fromSec,
		endSec: endSec + fromSec,
		text,
		wordTimes: wordTimes.map((time) => time + fromSec),
	}));
}
