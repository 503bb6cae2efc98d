import { createWriteStream, openAsBlob } from "node:fs";
import { join } from "node:path";
import { Readable } from "node:stream";
import { pipeline } from "node:stream/promises";
import type { ReadableStream } from "node:stream/web";
import { setTimeout as wait } from "node:timers/promises";
import { jobStatus } from "../../../protocol/jobs.ts";
import { ffmpeg } from "../ffmpeg.ts";
import { type Film, openFilm } from "../openFilm.ts";
import { ProgramError } from "../runProgram.ts";
import type { OpenJob } from "../work.ts";
import { askService, ServiceError } from "./askService.ts";

/** Models film no more at once; cutting between pictures may bring a few more. */
const longestSec = 8.5;
/** Films in slow motion have more pictures a second than models make, or anybody sees. */
const mostRate = 60;
/** Between two questions how far it is, which come more and more rarely. */
const firstPauseMs = 500;
const longestPauseMs = 10_000;

/** What services say of a film that they are working on. */
interface FilmNews {
	id?: string;
	status?: string;
	/** In percent. */
	progress?: number;
	error?: { message?: string; code?: string } | null;
}

type FilmJob = OpenJob<"/video/edit" | "/video/colorize">;

/** Has a model film it anew. Gives its pictures, as large as before, for as long and at the same rate. */
export async function filmAnew(job: FilmJob, prompt: string): Promise<string> {
	const { video } = job.files;
	if (video.lengthSec > longestSec)
		throw new ProgramError("It is too long for a model");
	// From its first picture on, upright, and no larger than models film.
	const fitted =
		"setpts=PTS-STARTPTS,scale='if(gt(iw,ih),-2,min(720,iw))':'if(gt(iw,ih),min(720,ih),-2)',crop=trunc(iw/2)*2:trunc(ih/2)*2";
	await ffmpeg(job, [
		...["-i", video.path, "-map", "0:V:0", "-vf", fitted],
		...["-c:v", "libx264", "-preset", "fast", "-crf", "17"],
		...["-fpsmax", String(mostRate), "-pix_fmt", "yuv420p"],
		...["-movflags", "+faststart", "sent.mp4"],
	]);
	const sent = await openFilm(join(job.folder, "sent.mp4"), job);
	const film = await askForFilm(job, prompt, sent);
	const answer = join(job.folder, "answer.mp4");
	const content = await askService(job, `${film}/content`);
	await pipeline(
		Readable.fromWeb(content.body as ReadableStream),
		createWriteStream(answer),
		{ signal: job.signal },
	);
	const made = await openFilm(answer, job).catch(noFilm);
	const slower = (video.lengthSec / made.lengthSec).toFixed(6);
	const rate = newRateOf(video);
	const upright = sent.width > sent.height === video.width > video.height;
	const [width, height] = upright
		? [video.width, video.height]
		: [video.height, video.width];
	const size = [width, height].map((side) => side - (side % 2)).join(":");
	await ffmpeg(job, [
		...["-i", answer, "-map", "0:V:0", "-vf"],
		`setpts=(PTS-STARTPTS)*${slower},fps=${rate},scale=${size}:flags=lanczos:force_original_aspect_ratio=increase,crop=${size}`,
		...["-c:v", "libx264", "-preset", "fast", "-crf", "18"],
		...[
			"-t",
			video.lengthSec.toFixed(6),
			"-pix_fmt",
			"yuv420p",
			"pictures.mp4",
		],
	]).catch(noFilm);
	return "pictures.mp4";
}

/** That of the film, as FFmpeg reads it. */
export const newRateOf = ({ rate: [pictures, seconds] }: Film): string =>
	pictures / seconds > mostRate ? `${mostRate}` : `${pictures}/${seconds}`;

/** Gives the path of the film at the service, once it is done. What an earlier turn has begun there goes on. */
async function askForFilm(
	job: FilmJob,
	prompt: string,
	sent: Film,
): Promise<FilmPath> {
	const begun = job.atService && pathOf(job.atService);
	const isThere = begun && (await isKnown(job, begun));
	const path = isThere ? begun : await beginFilm(job, prompt, sent);
	for (let pauseMs = firstPauseMs; ; pauseMs *= 1.3) {
		const news = await newsIn(await askService(job, path));
		const { status, error, progress = 0 } = news;
		if (status === "completed") return path;
		if (status === "failed" || status === "cancelled") {
			const said = `${error?.code} ${error?.message}`;
			const isRefused = /moderation|policy|safety/i.test(said);
			throw new ServiceError(
				isRefused ? jobStatus.refused : jobStatus.noResult,
				`The film ended as ${status}: ${said}`,
			);
		}
		job.onProgress(0.95 * Math.min(1, progress / 100));
		await wait(Math.min(longestPauseMs, pauseMs), undefined, {
			signal: job.signal,
		});
	}
}

async function beginFilm(
	job: FilmJob,
	prompt: string,
	{ width, height }: Film,
): Promise<FilmPath> {
	const form = new FormData();
	form.set("prompt", prompt);
	const model = job.service?.models.film;
	if (model) form.set("model", model);
	form.set(
		"seconds",
		String(Math.max(1, Math.ceil(job.files.video.lengthSec - 0.3))),
	);
	form.set("size", `${width}x${height}`);
	const film = await openAsBlob(join(job.folder, "sent.mp4"), {
		type: "video/mp4",
	});
	form.set("input_reference", film, "film.mp4");
	const { id } = await newsIn(await askService(job, "/v1/videos", form));
	if (!id) throw new ServiceError(jobStatus.noResult, "No film was begun");
	await job.noteAtService(id);
	return pathOf(id);
}

type FilmPath = `/v1/videos/${string}`;

const pathOf = (id: string): FilmPath => `/v1/videos/${encodeURIComponent(id)}`;

/** Services forget films, too. */
const isKnown = (job: FilmJob, path: FilmPath): Promise<boolean> =>
	askService(job, path).then(
		() => true,
		(error) => {
			if (error instanceof ServiceError) return false;
			throw error;
		},
	);

const newsIn = async (response: Response): Promise<FilmNews> =>
	(await response.json().catch(() => undefined)) ?? {};

function noFilm(error: unknown): never {
	throw error instanceof ProgramError
		? new ServiceError(jobStatus.noResult, `No film came: ${error.message}`)
		: error;
}
