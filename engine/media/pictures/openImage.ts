import type { MediaInfo } from "../../protocol/mediaInfo.ts";
import type { Media } from "../media.ts";
import { MediaError } from "../mediaError.ts";
import { Animation } from "./animation.ts";
import { decodeJpegSmall } from "./decodeJpegSmall.ts";
import { decodePicture } from "./decodePicture.ts";
import type { ImageType } from "./imageType.ts";
import { Photo } from "./photo.ts";

/** Opens a photo, a drawing or an animated picture, or says why it cannot be shown. */
export async function openImage(file: Blob, type: ImageType): Promise<Media> {
	const { width, height } = await measure(file, type);
	const container = type.slice("image/".length);
	const info: MediaInfo = {
		kind: "image",
		width,
		height,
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
	return (await Animation.open(file, type, info)) ?? new Photo(info, file);
}

async function measure(file: Blob, type: ImageType) {
	try {
		// Only its size is wanted, and whether it can be read.
		const small = await decodeJpegSmall(file, () => 1 / 8);
		const image = small?.image ?? (await decodePicture(file));
		const { width, height } = small?.size ?? image;
		image.close();
		return { width, height };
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
