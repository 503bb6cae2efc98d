import type { AppJob, JobInput, JobOwner } from "../../../../jobs/appJob.ts";
import { savedResultPath } from "../../../../jobs/resultToolKind.ts";
import { mediaKindOfPath } from "../../../../media/view/mediaKind.ts";
import {
	copyLocalFile,
	localContentOf,
} from "../../../../platform/files/localFiles.ts";
import {
	clipVersionFolder,
	videoFileOf,
} from "../../../../project/clips/clipFiles.ts";
import { extensionOf } from "../../../../project/folders/projectFolders.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { inheritFaces, pointingInPart } from "../../faces/knownFaces.ts";
import { copyClipMedia, copySteadying } from "../../media/clipFolders.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import {
	adoptVersion,
	type NewVersion,
} from "../../timeline/edits/adoptVersion.ts";
import { cutAround, type Rests } from "../../timeline/edits/cutAround.ts";
import { showsMore, showsPart } from "../../timeline/times/filmPart.ts";
import { type FilmSteps, nearestStep } from "../filmSteps.ts";
import { measureMade } from "../measureMade.ts";
import { lendColors } from "./lendColors.ts";

/** Something that the server has made of a clip. */
export interface ClipJob extends AppJob {
	owner: Extract<JobOwner, { kind: "clip" }>;
}

/** What was sent: the clip's film, a part of it, or its photo. */
const sentOf = ({ files }: ClipJob) => Object.values(files)[0] as JobInput;

/**
 * Shows what the server has made of a clip in its place, as one undo step, on every piece
 * that the clip was cut into since. One that was deleted comes back with it; where no step
 * shows any more what was sent, the result is kept with what the user has saved. Gives its path.
 */
export async function placeClipResult(
	film: FilmSteps,
	job: ClipJob,
): Promise<string> {
	const { snapshots } = film.steps;
	const files = new ItemFiles(film.projectFolder);
	const piecesWith = (step: ProjectState, path: string) =>
		job.owner.clipIds
			.flatMap((id) => findItem(step, id)?.item ?? [])
			.filter(
				(item) =>
					localContentOf(files.mediaPath(item)) === localContentOf(path),
			);
	// The app was closed before it could forget the job.
	const [placed] = snapshots.flatMap((step) =>
		piecesWith(step, job.outputPath),
	);
	if (placed) {
		await film.whenStored();
		return files.mediaPath(placed);
	}

	const { path: source, part } = sentOf(job);
	const piecesOf = (step: ProjectState) =>
		piecesWith(step, source).filter((piece) => !part || showsPart(piece, part));
	const findStep = () =>
		nearestStep(film.steps, (step) => piecesOf(step).length > 0);
	const first = findStep();
	const step = snapshots[first];
	if (!step) return keepAlone(job);
	const results: PieceResult[] = [];
	for (const piece of piecesOf(step)) {
		const result = await storeResult(film, job, piece, files.mediaPath(piece));
		const isLonger = (step: ProjectState) =>
			piecesOf(step).some(
				(later) =>
					later.clipId === piece.clipId && part && showsMore(later, part),
			);
		const rests = snapshots.slice(first).some(isLonger)
			? await storeRests(film, piece)
			: undefined;
		results.push({ ...result, rests });
	}
	const [{ clipId, version, path }] = results as [PieceResult];
	const isOverlay = findItem(step, clipId)?.track === "videoOverlayClips";
	await film.insertStep(
		// The user may have gone on meanwhile.
		findStep(),
		`process ${isOverlay ? "overlay " : ""}${clipId} v${version}`,
		(project) => results.reduce(showResult, project),
	);
	return path;
}

async function keepAlone(job: ClipJob): Promise<string> {
	const { featureName, outputPath, startedAt } = job;
	// The same one, however often the app is closed before it has forgotten the job.
	const path = savedResultPath(featureName, outputPath, startedAt);
	await copyLocalFile(outputPath, path);
	return path;
}

interface PieceResult extends NewVersion {
	/** The version that it was made of. */
	of: number;
	/** For what the user shows by now of the film before and after the part that was sent. */
	rests?: Rests;
	/** What a model was asked for. */
	prompt?: string;
}

/** Makes the result a version of one piece, whose film lies at `from`. */
async function storeResult(
	film: FilmSteps,
	job: ClipJob,
	piece: TimelineItem,
	from: string,
): Promise<PieceResult> {
	const { projectFolder, engine } = film;
	const { outputPath, options, route } = job;
	const prompt =
		typeof options.prompt === "string" ? options.prompt : undefined;
	const { clipId, activeVersion: of } = piece;
	const version = film.takeVersion(clipId);
	const folder = clipVersionFolder(clipId, version, projectFolder);
	if (route === "/image/colorize") {
		const path = `${folder}image.png`;
		await lendColors(outputPath, from, path);
		return { clipId, version, of, path };
	}
	if (mediaKindOfPath(outputPath) !== "video") {
		const path = `${folder}image${extensionOf(outputPath)}`;
		await copyLocalFile(outputPath, path);
		return { clipId, version, of, path, prompt };
	}
	const path = videoFileOf(folder);
	const { part } = sentOf(job);
	await copyLocalFile(outputPath, path);
	const info = await measureMade(folder, path, engine);
	await copySteadying(from, path, part);
	// A model that films it anew may let people stand elsewhere.
	if (route !== "/video/edit")
		await inheritFaces(projectFolder, from, { path, part });
	return {
		clipId,
		version,
		of,
		path,
		info,
		part,
		pointing: await pointingInPart(projectFolder, from, piece, part),
		// All other work gives it new ones.
		keepsPictures: !part && route === "/video/interpolate",
		prompt,
	};
}

/** Two clips of their own with what the piece shows now. */
async function storeRests(
	film: FilmSteps,
	piece: TimelineItem,
): Promise<Rests> {
	const isOverlay = piece.isVideoOverlay !== undefined;
	const store = async () => {
		const clipId = film.takeId(isOverlay ? "overlay" : "clip");
		return {
			clipId,
			path: await copyClipMedia(film.projectFolder, piece, clipId),
		};
	};
	return [await store(), await store()];
}

function showResult(project: ProjectState, result: PieceResult): ProjectState {
	const { clipId, of, part, rests, prompt } = result;
	const item = findItem(project, clipId)?.item;
	// Later steps may show other media in the clip, or another part of its film.
	if (item?.activeVersion !== of) return project;
	if (part && !showsPart(item, part)) return project;
	const cut = part && rests ? cutAround(project, clipId, part, rests) : project;
	const adopted = adoptVersion(cut, result);
	if (!prompt) return adopted;
	return changeItem(adopted, clipId, (item) => ({
		...item,
		lastAiEditPrompt: prompt,
		lastAiEditModel: undefined,
	}));
}
