import type { Media, Picture } from "./media.ts";
import { MediaError } from "./mediaError.ts";

/** Many films begin with black. */
const sightSec = 0.5;
const latestSightSec = 2;

/**
 * Throws a `MediaError` when not even a video's first picture can be decoded: its bytes
 * are broken, or the device promised more than it can do. `onSight` gets one that stands for
 * its beginning.
 */
export async function requirePicture(
	media: Media,
	onSight?: (picture: Picture) => void,
): Promise<void> {
	const { info } = media;
	if (info.kind !== "video") return;
	const reader = media.pictures();
	try {
		(await reader?.frameAt(0))?.close();
		if (!reader || !onSight) return;
		// One that needs no other to be decoded.
		const key = (await media.nextKeyTime(sightSec)) ?? 0;
		onSight(await reader.frameAt(key > latestSightSec ? 0 : key));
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
