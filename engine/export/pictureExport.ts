import type { MediaPool } from "../media/mediaPool.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { Remote } from "../worker/calls.ts";
import { EngineWorker } from "../worker/engineWorker.ts";
import type { VideoFormat } from "./encodingSettings.ts";
import type { EncodedPicture } from "./frameEncoder.ts";
import type { EncodingHost, EncodingWorker } from "./pictureEncoderWorker.ts";
import type { SavedFilm } from "./savedFilm.ts";
import { stretchStarts } from "./stretches.ts";
import { chooseVideoCodec } from "./videoCodec.ts";
import { WaitingLine } from "./waitingLine.ts";

/** A program that encodes keeps about two cores busy, together with its decoder. */
const coresEach = 2;
/** Each thread takes about 100 MB; devices with little memory end pages that take much. */
const gigabytesEach = 2;
const mostThreads = 4;

/** Pictures that follow each other, made by one thread. */
interface Stretch {
	from: number;
	to: number;
	encoded: WaitingLine<EncodedPicture>;
}

/**
 * Makes the film's pictures. An encoding chip does one after the other; without one,
 * several threads work on stretches that follow each other, and those that are done
 * early wait for their turn.
 */
export class PictureExport {
	private stretches: Stretch[] = [];
	private nextStretch = 0;
	/** One ticket for each stretch that may be begun before the first unwritten one ends. */
	private readonly tickets = new WaitingLine<true>();

	constructor(
		private readonly film: SavedFilm,
		private readonly files: EngineFiles,
		private readonly pool: MediaPool,
		/** Hears of each picture twice: when it is drawn and when it is encoded. */
		private readonly advance: () => void,
	) {}

	/** Hands every picture to `write`, in order. Rejects as soon as anything fails. */
	async run(
		write: (picture: EncodedPicture) => Promise<void>,
		signal: AbortSignal,
	): Promise<void> {
		const { format } = this.film;
		const { config, hasHardware } = await chooseVideoCodec(format);
		signal.throwIfAborted();
		const count = hasHardware || format.isCareful ? 1 : threadsFor(format);
		let fail: (reason: Error) => void = () => {};
		const ended = new Promise<never>((_, reject) => {
			signal.addEventListener("abort", () => reject(signal.reason));
			fail = reject;
		});
		const workers = Array.from({ length: count }, () => this.worker(fail));
		try {
			const encoders = workers.map(({ calls }) => calls);
			// The threads load their program meanwhile.
			const starts = await stretchStarts(this.film, count, this.pool);
			this.stretches = starts.map((from, index) => ({
				from,
				to: starts[index + 1] ?? format.frames,
				encoded: new WaitingLine(),
			}));
			for (let i = 0; i < 2 * count; i++) this.tickets.push(true);
			const work = encoders.map(async (encoder, index) => {
				await this.work(encoder, config);
				// The others may still have much to do.
				workers[index]?.end();
			});
			const all = Promise.all([...work, this.write(write)]);
			await Promise.race([ended, all]);
		} finally {
			for (const worker of workers) worker.end();
		}
	}

	private worker(
		failed: (reason: Error) => void,
	): EngineWorker<EncodingWorker> {
		const host: EncodingHost = {
			drawn: this.advance,
			encoded: (picture) => this.take(picture),
		};
		return new EngineWorker(
			() =>
				new Worker(new URL("./pictureEncoderWorker.ts", import.meta.url), {
					type: "module",
					name: "video encoder",
				}),
			this.files,
			{ host, onFailure: failed },
		);
	}

	private async work(
		encoder: Remote<EncodingWorker>,
		config: VideoEncoderConfig,
	): Promise<void> {
		await encoder.start(this.film, config);
		while (this.nextStretch < this.stretches.length) {
			// What the encoder still holds may be just what the others wait for.
			if (this.tickets.isEmpty) await encoder.flush();
			await this.tickets.next();
			const stretch = this.stretches[this.nextStretch++];
			if (stretch) await encoder.encode(stretch.from, stretch.to);
		}
		await encoder.flush();
	}

	private take(picture: EncodedPicture): void {
		const number = Math.round(picture.timeSec * this.film.format.fps);
		const stretch = this.stretches.findLast(({ from }) => from <= number);
		stretch?.encoded.push(picture);
		this.advance();
	}

	private async write(
		write: (picture: EncodedPicture) => Promise<void>,
	): Promise<void> {
		for (const { from, to, encoded } of this.stretches) {
			for (let number = from; number < to; number++)
				await write(await encoded.next());
			this.tickets.push(true);
		}
	}
}

function threadsFor({ frames, fps }: VideoFormat): number {
	const { hardwareConcurrency, deviceMemory = mostThreads * gigabytesEach } =
		navigator as Navigator & { deviceMemory?: number };
	const cores = Math.floor(hardwareConcurrency / coresEach);
	const memory = Math.floor(deviceMemory / gigabytesEach);
	const seconds = Math.ceil(frames / fps);
	return Math.max(1, Math.min(mostThreads, seconds, cores, memory));
}
