import type { Media } from "./media.ts";
import { MediaError } from "./mediaError.ts";

/**
 * Throws a `MediaError` when not even a video's first picture can be decoded: its bytes
 * are broken, or the device promised more than it can do.
 */
export async function requirePicture(media: Media): Promise<void> {
	const { info } = media;
	if (info.kind !== "video") return;
	const reader = media.pictures();
	try {
		(await reader?.frameAt(0))?.close();
	} catch (cause) {
		// Plain H.264 plays everywhere, so the fault is the file's.
		const isPlain = info.codec === "avc" && info.bitDepth === 8;
		throw isPlain
			? new MediaError("damaged", "This file is damaged or incomplete.", {
					cause,
				})
			: new MediaError("codec", "This device cannot play this video.", {
					cause,
				});
	} finally {
		reader?.close();
	}
}
