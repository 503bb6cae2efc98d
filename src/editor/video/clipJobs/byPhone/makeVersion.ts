import type { FilmPart } from "../../../../jobs/appJob.ts";
import { noteEnd } from "../../../../jobs/jobEnds.ts";
import { localContentOf } from "../../../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../../../platform/files/localFolders.ts";
import { OrderedTaskQueue } from "../../../../platform/orderedTaskQueue.ts";
import {
	clipVersionFolder,
	videoFileOf,
} from "../../../../project/clips/clipFiles.ts";
import { faceBlurConfigOf } from "../../../../project/clips/faceBlurConfig.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import {
	isPicture,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import type { AreaAround } from "../../../expand/beyondSides.ts";
import type { JobControl } from "../../../jobs/editorJobs.ts";
import { inheritFaces, pointingInPart } from "../../faces/knownFaces.ts";
import { steadyMove } from "../../faces/movedFaces.ts";
import { copySteadying, copyVersion } from "../../media/clipFolders.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import type { Reframing } from "../../timeline/canvas/reframed.ts";
import {
	adoptVersion,
	type NewVersion,
} from "../../timeline/edits/adoptVersion.ts";
import { partsInUse, showsMore } from "../../timeline/times/filmPart.ts";
import { Pieces } from "../clipPieces.ts";
import { measureMade } from "../measureMade.ts";
import {
	forgetPendingJob,
	notePendingJob,
	type PendingJob,
} from "../pendingJobs.ts";

/** What a job works on: the file that the clip shows now, and where the new one goes. */
export interface VersionMedia {
	from: string;
	to: string;
	/** The clip as it is now. */
	item: TimelineItem;
	/** All that is seen of the file, where that is not everything. */
	part?: FilmPart;
}

export interface VersionJob extends PendingJob {
	/** What the user reads while it runs, such as "Stabilize". */
	title: string;
	/** The pictures stay as they are, and so do those of the timeline. */
	keepsPictures?: boolean;
	/** `make` leaves out what nobody sees of the file. */
	isPart?: boolean;
	/** Only where the clip shows this (see `localContentOf`). */
	content?: string;
	/** What of the old picture the new one shows, and beyond its sides. */
	area?: AreaAround;
	/** What else changes with it, on every piece and as the same undo step. */
	alongWith?: (item: TimelineItem) => TimelineItem;
	make: (media: VersionMedia, control: JobControl) => Promise<void>;
}

/** Phones have the memory and the decoders for one such work at a time. */
const turns = new OrderedTaskQueue();

/**
 * Works out another version of a clip's media beside the editing. It then takes its place
 * as one undo step, on every piece that the clip was cut into meanwhile. A clip that was
 * deleted comes back with it, and the user hears of that. When it fails, is cancelled, or
 * other media has come into the clip, nothing of it stays. Tells whether there is one.
 */
export async function makeVersion(
	session: EditorSession,
	job: VersionJob,
): Promise<boolean> {
	const { clipIds, tool, title, again } = job;
	const { projectFolder, jobs } = session;
	const pieces = new Pieces(session, clipIds);
	const note = () =>
		notePendingJob(projectFolder, { clipIds: pieces.ids, tool, again });
	if (session.closed.aborted) {
		// The user was quick to leave: it begins when they come back.
		await note();
		return false;
	}
	const purpose = `${tool} ${clipIds[0]}`;
	const stopNoting = pieces.onMore(() => void note());
	try {
		// At once: whoever saves the film waits for all that runs.
		const isMade = await jobs.run({
			title,
			purpose,
			work: async (control) => {
				await note();
				return turns.enqueueSerialTask(() =>
					makeNow(session, job, pieces, control),
				);
			},
		});
		return isMade ?? false;
	} finally {
		stopNoting();
		// A project that was closed meanwhile goes on with it when it opens again.
		const goesOn = session.closed.aborted || jobs.isRunning(purpose);
		if (!goesOn) await forgetPendingJob(projectFolder, job);
	}
}

async function makeNow(
	session: EditorSession,
	job: VersionJob,
	pieces: Pieces,
	control: JobControl,
): Promise<boolean> {
	const { projectFolder, engine } = session;
	const { signal } = control;
	const files = new ItemFiles(projectFolder);
	const contentOf = (item: TimelineItem) =>
		localContentOf(files.mediaPath(item));
	const item = pieces.items.find(
		(item) => !job.content || contentOf(item) === job.content,
	);
	if (!item || signal.aborted) return false;

	const folders: string[] = [];
	const newVersion = ({ clipId }: TimelineItem) => {
		const version = session.takeVersion(clipId);
		const folder = clipVersionFolder(clipId, version, projectFolder);
		folders.push(folder);
		const path = isPicture(item) ? `${folder}image.png` : videoFileOf(folder);
		return { clipId, version, folder, path };
	};
	try {
		const content = contentOf(item);
		const made = newVersion(item);
		const from = files.mediaPath(item);
		const isMeant = (piece: TimelineItem) => contentOf(piece) === content;
		const part =
			job.isPart && !isPicture(item)
				? partsInUse(pieces.items.filter(isMeant))
				: undefined;
		await job.make({ from, to: made.path, item, part }, control);
		signal.throwIfAborted();
		const info = await measureMade(made.folder, made.path, engine);
		const reframing: Reframing = {
			area: job.area,
			// What was made steady while it was shown is so in the file now.
			move: job.keepsPictures ? undefined : await steadyMove(from),
		};
		if (!isPicture(item)) {
			if (pieces.items.some(faceBlurConfigOf))
				// Those who can't be found now are looked for in the new film.
				await session.filmFaces.whenKnown(signal).catch(() => {});
			signal.throwIfAborted();
			await inheritFaces(projectFolder, from, { ...made, part, ...reframing });
		}

		const shown = pieces.items.filter(isMeant);
		if (part && shown.some((piece) => showsMore(piece, part))) {
			// Somebody has drawn the clip out meanwhile.
			await deleteAll(folders);
			return await makeNow(session, job, pieces, control);
		}
		if (!shown.length) {
			await deleteAll(folders);
			return false;
		}
		const all = new Map(shown.map((piece) => [piece.clipId, piece]));
		for (const piece of pieces.itemsAhead)
			if (!all.has(piece.clipId) && isMeant(piece))
				all.set(piece.clipId, piece);
		const versions: PieceVersion[] = [];
		for (const piece of all.values()) {
			const isFirst = piece.clipId === item.clipId;
			const version = isFirst ? made : newVersion(piece);
			if (!isFirst) await copyVersion(made.folder, version.folder);
			if (job.keepsPictures)
				await copySteadying(files.mediaPath(piece), version.path);
			versions.push({
				...version,
				of: piece.activeVersion,
				info,
				part,
				pointing: await pointingInPart(projectFolder, from, piece, part),
				...reframing,
				keepsPictures: job.keepsPictures,
			});
		}
		signal.throwIfAborted();
		const [first] = versions as [PieceVersion];
		const kind = item.isVideoOverlay === undefined ? "" : "overlay ";
		const step = pieces.lastStep;
		const isInSight = step === session.steps.historyIndex;
		// What the user has just taken back can still be brought again.
		await session.insertStep(
			step,
			`process ${kind}${first.clipId} v${first.version}`,
			(project) =>
				versions.reduce(
					(project, version) => showVersion(project, version, job),
					project,
				),
		);
		if (!isInSight)
			await noteEnd({
				jobId: crypto.randomUUID(),
				featureName: job.tool,
				path: first.path,
			});
		return true;
	} catch (error) {
		await deleteAll(folders);
		if (!signal.aborted) throw error;
		return false;
	}
}

interface PieceVersion extends NewVersion {
	/** The version that it was made of. */
	of: number;
}

function showVersion(
	project: ProjectState,
	version: PieceVersion,
	{ alongWith }: VersionJob,
): ProjectState {
	const { clipId, of, part } = version;
	const item = findItem(project, clipId)?.item;
	// Steps that a redo leads to may show other media in the clip, or more of its film.
	if (item?.activeVersion !== of) return project;
	if (part && showsMore(item, part)) return project;
	const adopted = adoptVersion(project, version);
	return alongWith ? changeItem(adopted, clipId, alongWith) : adopted;
}

const deleteAll = (folders: readonly string[]) =>
	Promise.all(folders.map(deleteLocalFolder));
