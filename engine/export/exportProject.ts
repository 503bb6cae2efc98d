import { MediaPool } from "../media/mediaPool.ts";
import type { EngineProject } from "../project/engineProject.ts";
import type { EngineFiles } from "../protocol/files.ts";
import { type EncodingSettings, videoFormat } from "./encodingSettings.ts";
import { ExportError } from "./exportError.ts";
import { FilmedPictures } from "./filmedPictures.ts";
import { MovieFile } from "./movieFile.ts";
import { PictureExport } from "./pictureExport.ts";
import { hasSound, SoundExport } from "./soundExport.ts";

const defaultAudioBitrate = 128_000;
/** Pictures a second. */
const usualRate = 30;

/**
 * Saves the project as an MP4 file. The file takes its place at `outputPath` only when
 * it is whole; after a failure or an abort nothing of it is left.
 */
export async function exportProject(
	project: EngineProject,
	settings: EncodingSettings,
	files: EngineFiles,
	progress: (fraction: number) => void,
	signal: AbortSignal,
): Promise<void> {
	signal.throwIfAborted();
	if (!(project.durationSec > 0))
		throw new ExportError("empty", "There is nothing to save yet.");
	const staged = await files.create(settings.outputPath);
	try {
		const job = { project, settings, files, progress, signal };
		await writeMovie(staged.place, job);
		signal.throwIfAborted();
		await staged.commit();
	} catch (error) {
		await staged.discard().catch(() => {});
		throw error;
	}
}

interface ExportJob {
	project: EngineProject;
	settings: EncodingSettings;
	files: EngineFiles;
	progress: (fraction: number) => void;
	signal: AbortSignal;
}

async function writeMovie(
	place: string,
	{ project, settings, files, progress, signal }: ExportJob,
): Promise<void> {
	const pool = new MediaPool(files, true);
	const stop = new AbortController();
	const abort = () => stop.abort(signal.reason);
	signal.addEventListener("abort", abort);
	if (signal.aborted) abort();
	let movie: MovieFile | undefined;
	try {
		const filmed = await FilmedPictures.of(project, pool);
		const rate = filmed.rateNear(settings.fps || usualRate);
		const format = videoFormat({ ...settings, fps: rate }, project);
		const sound =
			!settings.muted && (await hasSound(project, pool))
				? new SoundExport(
						project,
						pool,
						format.frames / format.fps,
						settings.audioBitrate || defaultAudioBitrate,
					)
				: undefined;
		const file = await MovieFile.open(place, format, sound !== undefined);
		movie = file;
		const writeSoundBefore = async (timeSec: number) => {
			let next = await sound?.takeBefore(timeSec);
			for (; next; next = await sound?.takeBefore(timeSec))
				await file.addSound(next);
		};
		let steps = 0;
		const pictures = new PictureExport(
			{ project, format, choice: filmed.choose(rate) },
			files,
			pool,
			() => progress(++steps / 2 / format.frames),
		);
		await Promise.all([
			sound?.run(stop.signal),
			pictures.run(async (picture) => {
				await writeSoundBefore(picture.timeSec);
				await file.addPicture(picture);
			}, stop.signal),
		]);
		await writeSoundBefore(Number.POSITIVE_INFINITY);
		await file.finish();
	} catch (error) {
		stop.abort(error);
		await movie?.abandon();
		throw (error as Error).name === "QuotaExceededError"
			? storageFull(error)
			: error;
	} finally {
		signal.removeEventListener("abort", abort);
		pool.close();
	}
}

const storageFull = (cause: unknown) =>
	new ExportError(
		"storageFull",
		"There isn't enough free space to save this video. Free some space and try again.",
		{ cause },
	);
