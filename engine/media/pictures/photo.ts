import type { AudioSample } from "mediabunny";
import type { MediaInfo } from "../../protocol/mediaInfo.ts";
import type { Media, Picture, PictureReader } from "../media.ts";
import { SharedPicture } from "../sharedPicture.ts";
import { decodePicture } from "./decodePicture.ts";

/** Larger photos are shown from a copy of this size; no screen or export has more. */
const mostPixels = 4096 * 3072;
/** Pictures of whole pages are narrow. */
const longestSide = 8192;

/** A photo takes much memory once it is decoded, so only its readers hold it. */
export class Photo implements Media {
	constructor(
		readonly info: MediaInfo,
		private file: Blob,
	) {}

	pictures(): PictureReader {
		return new PhotoReader(this.file, this.info);
	}

	async *sound(): AsyncGenerator<AudioSample, void, unknown> {}

	async nextKeyTime(): Promise<undefined> {}

	close(): void {}
}

class PhotoReader implements PictureReader {
	#picture?: Promise<SharedPicture>;

	constructor(
		private file: Blob,
		private info: MediaInfo,
	) {}

	async frameAt(): Promise<Picture> {
		this.#picture ??= this.#decode();
		return (await this.#picture).hold();
	}

	close(): void {
		this.#picture?.then(
			(picture) => picture.close(),
			() => {},
		);
		this.#picture = undefined;
	}

	async #decode(): Promise<SharedPicture> {
		const { width, height } = this.info;
		const scale = Math.min(
			longestSide / Math.max(width, height),
			Math.sqrt(mostPixels / (width * height)),
		);
		const image = await decodePicture(
			this.file,
			scale < 1
				? {
						resizeWidth: Math.round(width * scale),
						resizeHeight: Math.round(height * scale),
						resizeQuality: "high",
					}
				: {},
		);
		return new SharedPicture({
			image,
			rotation: 0,
			flipped: false,
			width,
			height,
			timeSec: 0,
		});
	}
}
