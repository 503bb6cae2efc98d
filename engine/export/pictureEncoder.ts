import {
	isTakenAway,
	mostTaken,
	takenPauseMs,
} from "../media/film/takenAway.ts";
import type { Picture } from "../media/media.ts";
import { MediaPool } from "../media/mediaPool.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { FramePlan } from "../render/framePlan.ts";
import { GraphicsLostError } from "../render/graphicsLostError.ts";
import { LookError } from "../render/lookError.ts";
import { planFrame } from "../render/plan/planFrame.ts";
import type { Renderer } from "../render/renderer.ts";
import { ExportError } from "./exportError.ts";
import { chosenPicture } from "./filmedPictures.ts";
import { type EncodedPicture, FrameEncoder } from "./frameEncoder.ts";
import type { SavedFilm } from "./savedFilm.ts";
import { untouchedPicture, withBlurredFaces } from "./untouchedPicture.ts";

interface Moment {
	index: number;
	plan: FramePlan;
	pictures: Map<string, Picture>;
}

/** A picture that is still on its way back from the graphics side. */
interface Drawn {
	index: number;
	frame: Promise<VideoFrame>;
}

/** So often a picture is drawn again after the graphics side has failed … */
const mostAttempts = 5;
/** … which takes a moment to start again. */
const restartMs = 500;

/** Makes the film's pictures and encodes them, stretch by stretch. */
export class PictureEncoder {
	private readonly pool: MediaPool;
	private encoder: FrameEncoder;
	/** The numbers of the pictures that are still in the encoder. */
	private readonly waiting = new Set<number>();
	private renderer?: Renderer;

	constructor(
		private readonly film: SavedFilm,
		private readonly config: VideoEncoderConfig,
		private readonly files: EngineFiles,
		private readonly drawn: () => void,
		private readonly encoded: (picture: EncodedPicture) => void,
	) {
		this.pool = new MediaPool(files, true);
		this.encoder = this.newEncoder();
	}

	/**
	 * Hands the pictures from one number up to another to the encoder. The first is a
	 * key picture: none before it is needed to show them.
	 */
	async encode(from: number, to: number): Promise<void> {
		const drawn: Drawn[] = [];
		let next = this.fetch(from);
		for (let index = from; index < to; index++) {
			const moment = await next;
			// The decoders go on while this picture is drawn, and while the drawn one is
			// read back, the next is drawn.
			if (index + 1 < to) next = this.fetch(index + 1);
			// Its failure counts when its turn comes.
			next.catch(() => {});
			const picture = await this.draw(moment);
			picture.frame.catch(() => {});
			drawn.push(picture);
			if (drawn.length > 1) await this.send(drawn.shift(), from);
		}
		while (drawn.length) await this.send(drawn.shift(), from);
	}

	/** Waits until every picture has come out of the encoder. */
	async flush(): Promise<void> {
		try {
			await this.encoder.flush();
		} catch (error) {
			await this.encodeAgain(error);
			await this.flush();
		}
	}

	private newEncoder(): FrameEncoder {
		const { fps } = this.film.format;
		return new FrameEncoder(this.config, fps, (picture) => {
			this.waiting.delete(Math.round(picture.timeSec * fps));
			this.encoded(picture);
		});
	}

	/** Hands all that was in an encoder which the browser took away to a new one. */
	private async encodeAgain(failure: unknown): Promise<void> {
		let cause = failure;
		for (let attempt = 1; isTakenAway(cause); attempt++) {
			// By its name, the failure would pass for that of a full disk.
			if (attempt > mostTaken)
				throw new Error("No encoder is left.", { cause });
			await new Promise((resolve) => setTimeout(resolve, takenPauseMs));
			this.encoder.end();
			this.encoder = this.newEncoder();
			try {
				for (const [number, index] of [...this.waiting].entries()) {
					const drawn = await this.draw(await this.fetch(index));
					await this.encoder.send(await this.frameOf(drawn), number);
				}
				return;
			} catch (error) {
				cause = error;
			}
		}
		throw cause;
	}

	private async fetch(index: number): Promise<Moment> {
		const { project, format, choice } = this.film;
		// A picture stands for all the time until the next one.
		const timeSec = (index + 0.5) / format.fps;
		const plan = planFrame(project, timeSec);
		const pictures = await this.pool.pictures(
			plan.pictures.map((wanted) => chosenPicture(wanted, index, choice)),
		);
		const missing = plan.pictures.find(({ key }) => !pictures.has(key));
		if (missing) {
			closeAll(pictures);
			throw unreadable(timeSec, missing.key);
		}
		return { index, plan, pictures };
	}

	private async draw({ index, plan, pictures }: Moment): Promise<Drawn> {
		const timestamp = Math.round((index * 1e6) / this.film.format.fps);
		const duration = Math.round(1e6 / this.film.format.fps);
		try {
			const untouched = untouchedPicture(plan, pictures, this.film.format);
			const faceBlur = plan.clips[0]?.look.faceBlur;
			const timing = { timestamp, duration };
			const frame =
				untouched &&
				(faceBlur
					? await withBlurredFaces(untouched, faceBlur, timing)
					: new VideoFrame(untouched, timing));
			if (frame) return { index, frame: Promise.resolve(frame) };
			const renderer = await this.readyRenderer();
			await renderer.draw(plan, pictures);
			return { index, frame: renderer.capture(timestamp, duration) };
		} catch (error) {
			if (error instanceof GraphicsLostError)
				return { index, frame: Promise.reject(error) };
			throw error instanceof LookError ? undrawable(error) : error;
		} finally {
			closeAll(pictures);
		}
	}

	/** Films that are only cut are saved without it. */
	private async readyRenderer(): Promise<Renderer> {
		if (this.renderer && !this.renderer.isLost) return this.renderer;
		const { Renderer } = await import("../render/renderer.ts");
		const { width, height } = this.film.format;
		const canvas = new OffscreenCanvas(width, height);
		try {
			this.renderer = new Renderer(canvas, this.files.open);
		} catch (error) {
			// It could be done before.
			throw this.renderer ? new GraphicsLostError() : error;
		}
		return this.renderer;
	}

	private async frameOf({ index, frame }: Drawn): Promise<VideoFrame> {
		for (let attempt = 1; ; attempt++)
			try {
				return await frame;
			} catch (error) {
				if (!(error instanceof GraphicsLostError) || attempt === mostAttempts)
					throw error;
				await new Promise((resolve) => setTimeout(resolve, restartMs));
				({ frame } = await this.draw(await this.fetch(index)));
			}
	}

	private async send(drawn: Drawn | undefined, from: number): Promise<void> {
		if (!drawn) return;
		const frame = await this.frameOf(drawn);
		this.waiting.add(drawn.index);
		await this.encoder
			.send(frame, drawn.index - from)
			.catch((error) => this.encodeAgain(error));
		this.drawn();
	}
}

function closeAll(pictures: ReadonlyMap<string, Picture>): void {
	for (const picture of pictures.values()) picture.close();
}

const undrawable = (cause: LookError) =>
	new ExportError(
		"unreadableLook",
		"One of the looks or texts can't be drawn on this device. Choose another one and save again.",
		{ cause },
	);

function unreadable(timeSec: number, itemId: string): ExportError {
	const minutes = Math.floor(timeSec / 60);
	const seconds = `${Math.floor(timeSec % 60)}`.padStart(2, "0");
	return new ExportError(
		"unreadableMedia",
		`What is shown at ${minutes}:${seconds} can't be read. Replace or remove it and save again.`,
		{ itemId },
	);
}
