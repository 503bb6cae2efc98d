import { mkdir, mkdtemp, rm } from "node:fs/promises";
import { join } from "node:path";
import {
	type JobRoute,
	jobKindOf,
	jobStatus,
	secondsToPay,
} from "../../protocol/jobs.ts";
import { checkRoom, hasRoomFor, NoRoomError } from "../files/diskRoom.ts";
import type { PeoplesFiles } from "../files/peoplesFiles.ts";
import { logFault, wasAwaySince } from "../outages.ts";
import { NothingToMendError } from "./image/restoreOld.ts";
import { type Job, type Lane, memoryShare } from "./jobQueue.ts";
import { DearerThanAgreed, type JobTable, ShortOfCredits } from "./jobTable.ts";
import type { Film } from "./openFilm.ts";
import type { Photo } from "./openPhoto.ts";
import type { Sound } from "./openSound.ts";
import { ProgramError, type Surroundings } from "./runProgram.ts";
import { forgetPictures } from "./service/askForPictures.ts";
import { ServiceError } from "./service/askService.ts";
import { NothingSaidError } from "./speech/writeCaptions.ts";
import { type Means, type OpenJob, open, workFor } from "./work.ts";

/** Only work counts, not waiting. What is not that quick after all goes among the long. */
const longestMs: Record<Lane, number> = {
	quick: 2 * 60_000,
	long: 30 * 60_000,
	elsewhere: 30 * 60_000,
};
/** What takes its server down each time has to end some day. */
const mostTurns = 20;
/** No server may have the room that a large film needs. */
const mostTurnsWithoutRoom = 5;
/** Work ends like that where all is well with it. */
const harmless: ReadonlySet<number> = new Set([
	jobStatus.refused,
	jobStatus.nothingSaid,
	jobStatus.nothingToMend,
]);
/** What was sent may lie here once more, beside parts of the result and all of it. */
const roomForEachByte = 4;
const fullHd = 1920 * 1080;
const niceness: Record<Lane, number> = { quick: 5, long: 15, elsewhere: 5 };

/**
 * Brings a job to its end, unless it is `stopped`: then it has ended, or another server begins
 * it anew. Fails where the job has to wait, because the server lacks what it stands on.
 */
export async function workOnJob(
	job: Job,
	stopped: AbortSignal,
	table: JobTable,
	files: PeoplesFiles,
	/** Where each server has a folder of its own. */
	workFolder: string,
	means: Means,
): Promise<void> {
	const own = join(workFolder, job.server as string);
	await mkdir(own, { recursive: true });
	const folder = await mkdtemp(join(own, "job-"));
	const limit = AbortSignal.timeout(longestMs[job.lane]);
	const signal = AbortSignal.any([stopped, limit]);
	const surroundings = { folder, signal, niceness: niceness[job.lane] };
	const beganAt = Date.now();
	let isBegun = false;
	try {
		if (job.turn > mostTurns) throw new Error("It was begun too often");
		await checkRoom(folder);
		const needed = roomForEachByte * (await files.sentFor(job.id));
		if (!(await hasRoomFor(folder, needed)))
			throw new NoRoomError("This server's disk has no room for it");
		const opened = await openFiles(job, files, surroundings);
		const films = Object.values(opened).filter((file) => "seconds" in file);
		await table.charge(job, sum(films.map((film) => paidSeconds(job, film))));
		if (job.lane === "quick" && isLong(job.route, films))
			return await table.moveToLong(job);

		isBegun = true;
		const output = `result.${jobKindOf(job.route).result}`;
		await workFor(
			job.route,
			means,
		)?.({
			...surroundings,
			id: job.id,
			service: means.service,
			atService: job.atService ?? undefined,
			noteAtService: (id) => table.noteAtService(job, id),
			recogniser: means.recogniser,
			files: opened as OpenJob["files"],
			options: job.options as OpenJob["options"],
			output,
			memory: memoryShare,
			onProgress: nowAndThen((share) => table.report(job, share)),
		});
		const owner = await table.report(job, 1);
		if (!owner) return;
		const result = `jobs/${job.id}/${job.turn}`;
		await files.keep(result, owner, join(folder, output), job.id);
		await table.finish(job, { result });
		forgetPictures(job.id);
	} catch (error) {
		if (stopped.aborted) return;
		const isKnown = statusAfter(error) !== jobStatus.failed;
		const mayPass =
			(!isKnown && wasAwaySince(beganAt)) ||
			(error instanceof NoRoomError && job.turn < mostTurnsWithoutRoom) ||
			// Programs only say that they failed, as if what was sent were to blame.
			((!isKnown || error instanceof ProgramError) &&
				!(await hasRoomFor(folder)));
		if (job.turn <= mostTurns && mayPass) throw error;
		if (limit.aborted && job.lane === "quick") return table.moveToLong(job);
		const status = limit.aborted ? jobStatus.tookTooLong : statusAfter(error);
		const hasEnded = await table.finish(job, { status });
		forgetPictures(job.id);
		// What was sent may be to blame, or how it was worked on.
		const isOurs = isBegun && !harmless.has(status);
		if (hasEnded && (isOurs || status === jobStatus.failed))
			console.error(`${job.route} ended with ${status}:`, error);
	} finally {
		await rm(folder, { recursive: true, force: true });
	}
}

/** Each in a folder of its own, by whatever name. */
async function openFiles(
	{ route, inputs }: Job,
	{ store }: PeoplesFiles,
	surroundings: Surroundings,
): Promise<Record<string, Film | Photo | Sound>> {
	const files = Object.entries(jobKindOf(route).files).map(
		async ([name, kind]) => {
			const folder = join(surroundings.folder, name);
			await mkdir(folder);
			const path = await store.openIn(folder, inputs[name] as string);
			return [name, await open[kind](path, surroundings)] as const;
		},
	);
	return Object.fromEntries(await Promise.all(files));
}

const paidSeconds = ({ route }: Job, file: Film | Sound): number =>
	"times" in file
		? secondsToPay(route, file.lengthSec, file.times.length)
		: file.seconds;

function isLong(route: JobRoute, files: readonly (Film | Sound)[]): boolean {
	const { lane } = jobKindOf(route);
	const worth = files.map((file) =>
		"width" in file
			? (file.seconds * file.width * file.height) / fullHd
			: file.seconds,
	);
	return typeof lane === "object" && sum(worth) > lane.quickSec;
}

const sum = (numbers: readonly number[]) =>
	numbers.reduce((all, each) => all + each, 0);

/** More often than once a second nobody wants to know. */
function nowAndThen(
	report: (share: number) => Promise<unknown>,
): (share: number) => void {
	let reportedAt = Date.now();
	return (share) => {
		if (Date.now() - reportedAt < 1000) return;
		reportedAt = Date.now();
		report(share).catch(logFault);
	};
}

function statusAfter(error: unknown): number {
	if (error instanceof ShortOfCredits) return jobStatus.shortOfCredits;
	if (error instanceof DearerThanAgreed) return jobStatus.dearer;
	if (error instanceof ServiceError) return error.status;
	if (error instanceof NothingSaidError) return jobStatus.nothingSaid;
	if (error instanceof NothingToMendError) return jobStatus.nothingToMend;
	return error instanceof ProgramError ? jobStatus.badInput : jobStatus.failed;
}
