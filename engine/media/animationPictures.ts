import type { Picture, PictureReader } from "./media.ts";

/** The pictures of an animated GIF, WebP or PNG, played over and over. */
export class AnimationPictures implements PictureReader {
	/** When each picture ends, in seconds from the start. */
	#ends: number[] = [];
	#shown?: { index: number; frame: VideoFrame };
	#last: Promise<unknown> = Promise.resolve();

	private constructor(private decoder: ImageDecoder) {}

	/** Undefined when the file holds one picture only. */
	static async open(
		file: Blob,
		type: string,
	): Promise<AnimationPictures | undefined> {
		if (typeof ImageDecoder === "undefined") return undefined;
		if (!(await ImageDecoder.isTypeSupported(type))) return undefined;
		const decoder = new ImageDecoder({ data: await file.arrayBuffer(), type });
		await Promise.all([decoder.tracks.ready, decoder.completed]);
		const count = decoder.tracks.selectedTrack?.frameCount ?? 0;
		if (count < 2) {
			decoder.close();
			return undefined;
		}
		const animation = new AnimationPictures(decoder);
		for (let index = 0; index < count; index++) await animation.#measure(index);
		return animation;
	}

	get frameCount(): number {
		return this.#ends.length;
	}

	get durationSec(): number {
		return this.#ends.at(-1) ?? 0;
	}

	frameAt(sourceSec: number): Promise<Picture> {
		const found = this.#last.then(() => this.#find(sourceSec));
		this.#last = found.catch(() => {});
		return found;
	}

	async #find(sourceSec: number): Promise<Picture> {
		const time = Math.max(0, sourceSec) % this.durationSec;
		const index = this.#ends.findIndex((end) => time < end);
		const frame = (await this.#decode(index)).clone();
		return {
			image: frame,
			rotation: 0,
			flipped: false,
			width: frame.displayWidth,
			height: frame.displayHeight,
			timeSec: this.#ends[index - 1] ?? 0,
			close: () => frame.close(),
		};
	}

	close(): void {
		this.#shown?.frame.close();
		this.decoder.close();
	}

	/** False when the file was cut short before this picture. */
	async #measure(index: number): Promise<boolean> {
		const frame = await this.#decode(index).catch(() => undefined);
		if (!frame) return false;
		const duration = frame.duration ?? 0;
		// Like browsers do, so that GIFs which ask for "no delay" keep their usual pace.
		const seconds = duration > 10_000 ? duration / 1e6 : 0.1;
		this.#ends.push(this.durationSec + seconds);
		return true;
	}

	async #decode(index: number): Promise<VideoFrame> {
		if (this.#shown?.index !== index) {
			const { image } = await this.decoder.decode({ frameIndex: index });
			this.#shown?.frame.close();
			this.#shown = { index, frame: image };
		}
		return this.#shown.frame;
	}
}
