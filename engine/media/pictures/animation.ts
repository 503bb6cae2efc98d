import type { AudioSample } from "mediabunny";
import type { MediaInfo } from "../../protocol/mediaInfo.ts";
import type { Media, Picture, PictureReader } from "../media.ts";
import { SharedPicture } from "../sharedPicture.ts";

/** An animated GIF, WebP or PNG, played over and over. */
export class Animation implements Media {
	readonly info: MediaInfo;
	/** When each picture ends, in seconds from the start. */
	#ends: number[] = [];
	#shown?: { index: number; picture: SharedPicture };
	#last: Promise<unknown> = Promise.resolve();

	private constructor(
		private decoder: ImageDecoder,
		info: MediaInfo,
	) {
		this.info = { ...info };
	}

	/** Undefined when the file holds one picture only. */
	static async open(
		file: Blob,
		type: string,
		info: MediaInfo,
	): Promise<Animation | undefined> {
		if (typeof ImageDecoder === "undefined") return undefined;
		if (!(await ImageDecoder.isTypeSupported(type))) return undefined;
		const decoder = new ImageDecoder({ data: await file.arrayBuffer(), type });
		await Promise.all([decoder.tracks.ready, decoder.completed]);
		const count = decoder.tracks.selectedTrack?.frameCount ?? 0;
		if (count < 2) {
			decoder.close();
			return undefined;
		}
		const animation = new Animation(decoder, info);
		await animation.#measure(count);
		return animation;
	}

	/** One decoder serves all who show the file. */
	pictures(): PictureReader {
		return { frameAt: (sourceSec) => this.#frameAt(sourceSec), close() {} };
	}

	async *sound(): AsyncGenerator<AudioSample, void, unknown> {}

	async nextKeyTime(): Promise<undefined> {}

	close(): void {
		this.#shown?.picture.close();
		this.decoder.close();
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
			const { image } = await this.decoder.decode({ frameIndex: index });
			this.#shown?.picture.close();
			const picture = new SharedPicture({
				image,
				rotation: 0,
				flipped: false,
				width: image.displayWidth,
				height: image.displayHeight,
				timeSec: this.#ends[index - 1] ?? 0,
			});
			this.#shown = { index, picture };
		}
		return this.#shown.picture.hold();
	}

	/** Finds out how long each picture stays; a file that was cut short ends earlier. */
	async #measure(count: number): Promise<void> {
		let end = 0;
		for (let index = 0; index < count; index++) {
			const decoded = await this.decoder
				.decode({ frameIndex: index })
				.catch(() => undefined);
			if (!decoded) break;
			const duration = decoded.image.duration ?? 0;
			decoded.image.close();
			// Like browsers do, so that GIFs which ask for "no delay" keep their usual pace.
			end += duration > 10_000 ? duration / 1e6 : 0.1;
			this.#ends.push(end);
		}
		this.info.duration = end;
		this.info.fps = this.#ends.length / end;
	}
}
