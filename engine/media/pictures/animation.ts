import type { AudioSample } from "mediabunny";
import type { MediaInfo } from "../../protocol/mediaInfo.ts";
import type { Media, Picture, PictureReader } from "../media.ts";
import { readableCanvas } from "../readableCanvas.ts";
import { SharedPicture } from "../sharedPicture.ts";
import { type Frame, framesOf } from "./frameFiles.ts";

/** A moving GIF, WebP or PNG, played over and over. */
export class Animation implements Media {
	readonly info: MediaInfo;
	/** When each picture ends, in seconds from the start. */
	readonly #ends: number[] = [];
	/** Each picture may be drawn over those before it. */
	readonly #paper: OffscreenCanvasRenderingContext2D;
	#drawn = -1;
	/** What becomes of the last one's place before the next is drawn. */
	#leave = () => {};
	#shown?: { index: number; picture: SharedPicture };
	#last: Promise<unknown> = Promise.resolve();

	private constructor(
		private readonly frames: readonly Frame[],
		info: MediaInfo,
	) {
		let end = 0;
		for (const { durationSec } of frames) {
			// Like browsers do, so that GIFs which ask for "no delay" keep their usual pace.
			end += durationSec > 0.01 ? durationSec : 0.1;
			this.#ends.push(end);
		}
		this.info = { ...info, duration: end, fps: frames.length / end };
		this.#paper = readableCanvas(info).context;
	}

	/** Undefined when the file holds one picture only. */
	static async open(
		file: Blob,
		type: string,
		info: MediaInfo,
	): Promise<Animation | undefined> {
		if (!/gif|png|webp/.test(type)) return undefined;
		const frames = framesOf(new Uint8Array(await file.arrayBuffer()), type);
		return frames.length > 1 ? new Animation(frames, info) : undefined;
	}

	/** One decoder serves all who show the file. */
	pictures(): PictureReader {
		return { frameAt: (sourceSec) => this.#frameAt(sourceSec), close() {} };
	}

	async *sound(): AsyncGenerator<AudioSample, void, unknown> {}

	async nextKeyTime(): Promise<undefined> {}

	close(): void {
		this.#shown?.picture.close();
	}

	#frameAt(sourceSec: number): Promise<Picture> {
		const time = Math.max(0, sourceSec) % this.info.duration;
		const index = this.#ends.findIndex((end) => time < end);
		const found = this.#last.then(() => this.#show(index));
		this.#last = found.catch(() => {});
		return found;
	}

	async #show(index: number): Promise<Picture> {
		if (this.#shown?.index !== index) {
			if (index < this.#drawn) this.#beginAnew();
			while (this.#drawn < index) await this.#drawNext();
			const { canvas } = this.#paper;
			const { width, height } = canvas;
			const picture = new SharedPicture({
				image: await createImageBitmap(canvas),
				rotation: 0,
				flipped: false,
				width,
				height,
				timeSec: this.#ends[index - 1] ?? 0,
			});
			this.#shown?.picture.close();
			this.#shown = { index, picture };
		}
		return this.#shown.picture.hold();
	}

	#beginAnew(): void {
		const { width, height } = this.#paper.canvas;
		this.#paper.clearRect(0, 0, width, height);
		this.#drawn = -1;
		this.#leave = () => {};
	}

	async #drawNext(): Promise<void> {
		const frame = this.frames[this.#drawn + 1] as Frame;
		const { left, top, width, height } = frame;
		// One that is damaged leaves what is there.
		const picture = await createImageBitmap(frame.file).catch(() => undefined);
		const paper = this.#paper;
		const clear = () => paper.clearRect(left, top, width, height);
		this.#leave();
		const before =
			frame.leaves === "before"
				? paper.getImageData(left, top, width, height)
				: undefined;
		this.#leave = () => {
			if (before) paper.putImageData(before, left, top);
			else if (frame.leaves === "nothing") clear();
		};
		if (picture && !frame.isBlended) clear();
		if (picture) paper.drawImage(picture, left, top);
		picture?.close();
		this.#drawn++;
	}
}
