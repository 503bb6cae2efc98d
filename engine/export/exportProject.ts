import { SoundMixer } from "../audio/soundMixer.ts";
import { planSound } from "../audio/soundPlan.ts";
import { soundRate } from "../audio/soundReader.ts";
import { MediaPool } from "../media/mediaPool.ts";
import type { EngineProject } from "../project/engineProject.ts";
import type { EngineFiles } from "../protocol/files.ts";
import { ExportError } from "./exportError.ts";
import { type ExportSettings, videoFormat } from "./exportSettings.ts";
import { MovieFile } from "./movieFile.ts";
import { PictureExport } from "./pictureExport.ts";

/** Sound is written in pieces of this length, between the pictures it belongs to. */
const soundPiece = soundRate / 2;
const defaultAudioBitrate = 128_000;

/**
 * Saves the project as an MP4 file. The file takes its place at `outputPath` only when
 * it is whole; after a failure or an abort nothing of it is left.
 */
export async function exportProject(
	project: EngineProject,
	settings: ExportSettings,
	files: EngineFiles,
	progress: (fraction: number) => void,
	signal: AbortSignal,
): Promise<void> {
	signal.throwIfAborted();
	if (!(project.durationSec > 0))
		throw new ExportError("empty", "There is nothing to save yet.");
	const format = videoFormat(settings, project);
	const pool = new MediaPool(files);
	const staged = await files.create(settings.outputPath);
	let movie: MovieFile | undefined;
	try {
		const withSound = !settings.muted && (await hasSound(project, pool));
		movie = await MovieFile.open(
			staged.handle,
			format,
			withSound ? settings.audioBitrate || defaultAudioBitrate : undefined,
		);
		const sound = withSound && new SoundExport(project, pool, movie);
		let encoded = 0;
		const pictures = new PictureExport(project, format, files, () =>
			progress(++encoded / format.frames),
		);
		await pictures.run(async (picture) => {
			if (sound) await sound.writeUpTo(picture.timeSec + picture.durationSec);
			await movie?.addPicture(picture);
		}, signal);
		await movie.finish();
		signal.throwIfAborted();
		await staged.commit();
	} catch (error) {
		await movie?.abandon();
		await staged.discard().catch(() => {});
		throw error;
	} finally {
		pool.close();
	}
}

async function hasSound(
	project: EngineProject,
	pool: MediaPool,
): Promise<boolean> {
	const paths = new Set(planSound(project).map((item) => item.path));
	for (const path of paths) {
		const media = await pool.open(path).catch(() => undefined);
		if (!media || media.info.hasAudio) return true;
	}
	return false;
}

/** Mixes and writes the film's sound, piece by piece. */
class SoundExport {
	private readonly mixer: SoundMixer;
	private written = 0;

	constructor(
		project: EngineProject,
		pool: MediaPool,
		private readonly movie: MovieFile,
	) {
		this.mixer = new SoundMixer(pool.open);
		this.mixer.setProject(project);
	}

	async writeUpTo(timeSec: number): Promise<void> {
		const end = Math.round(timeSec * soundRate);
		while (this.written < end) {
			const sound = await this.mixer.mix(this.written, soundPiece);
			if (this.mixer.problems.size)
				throw new ExportError(
					"unreadableMedia",
					"A sound in this project can't be read. Replace or remove it and save again.",
					{ cause: [...this.mixer.problems.values()][0] },
				);
			await this.movie.addSound(this.written, sound);
			this.written += soundPiece;
		}
	}
}
