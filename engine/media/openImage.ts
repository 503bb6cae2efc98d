import type { AudioSample } from "mediabunny";
import type { MediaInfo } from "../protocol/mediaInfo.ts";
import { AnimationPictures } from "./animationPictures.ts";
import type { ImageType } from "./imageType.ts";
import type { Media, Picture, PictureReader } from "./media.ts";
import { MediaError } from "./mediaError.ts";

/** Larger pictures are shown from a copy of this size; no screen or export has more. */
const longestSide = 4096;

/** Opens a photo, a drawing or an animated picture, or says why it cannot be shown. */
export async function openImage(file: Blob, type: ImageType): Promise<Media> {
	const still = await decode(file, type);
	const container = type.slice("image/".length);
	const info: MediaInfo = {
		kind: "image",
		width: still.width,
		height: still.height,
		fps: 0,
		duration: 0,
		hasAudio: false,
		rotation: 0,
		codec: container,
		container,
		bitDepth: 8,
		isHDR: false,
		isVFR: false,
	};
	const animation = await AnimationPictures.open(file, type);
	if (animation) {
		still.close();
		info.duration = animation.durationSec;
		info.fps = animation.frameCount / animation.durationSec;
		return new ImageMedia(info, animation);
	}
	return new ImageMedia(info, new StillPicture(await limit(still), info));
}

async function decode(file: Blob, type: ImageType): Promise<ImageBitmap> {
	try {
		return await createImageBitmap(file);
	} catch (cause) {
		if (type === "image/heic")
			throw new MediaError(
				"unsupported",
				"This device cannot open HEIC photos. Save the photo as a JPEG first.",
				{ cause },
			);
		throw new MediaError("damaged", "This picture is damaged or incomplete.", {
			cause,
		});
	}
}

async function limit(full: ImageBitmap): Promise<ImageBitmap> {
	const scale = longestSide / Math.max(full.width, full.height);
	if (scale >= 1) return full;
	const smaller = await createImageBitmap(full, {
		resizeWidth: Math.round(full.width * scale),
		resizeHeight: Math.round(full.height * scale),
		resizeQuality: "high",
	});
	full.close();
	return smaller;
}

/** Its one reader serves all clips; it is closed with the file. */
class ImageMedia implements Media {
	constructor(
		readonly info: MediaInfo,
		private reader: PictureReader,
	) {}

	pictures(): PictureReader {
		return { frameAt: (sec) => this.reader.frameAt(sec), close() {} };
	}

	async *sound(): AsyncGenerator<AudioSample, void, unknown> {}

	async nextKeyTime(): Promise<undefined> {}

	close(): void {
		this.reader.close();
	}
}

class StillPicture implements PictureReader {
	#picture: Picture;

	constructor(
		private bitmap: ImageBitmap,
		{ width, height }: MediaInfo,
	) {
		this.#picture = {
			image: bitmap,
			rotation: 0,
			flipped: false,
			width,
			height,
			timeSec: 0,
			// The same pixels serve every moment, until the file is closed.
			close() {},
		};
	}

	async frameAt(): Promise<Picture> {
		return this.#picture;
	}

	close(): void {
		this.bitmap.close();
	}
}
