import type { Media, Picture, PictureReader } from "../media.ts";
import { MediaError } from "../mediaError.ts";

/**
 * Throws a `MediaError` when a video's pictures can't be decoded: its bytes are broken, or the
 * device promised more than it can do. `onSight` gets one that stands for its beginning.
 */
export async function requirePicture(
	media: Media,
	onSight?: (picture: Picture) => void,
): Promise<void> {
	const { info } = media;
	if (info.kind !== "video") return;
	const reader = media.pictures();
	if (!reader) return;
	try {
		if (onSight) onSight(await sightOf(media, reader));
		else (await reader.frameAt(0)).close();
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
		reader.close();
	}
}

/** Many films begin with black. */
const sightSec = 0.5;
const latestSightSec = 2;

/** A picture that needs no other to be decoded. */
async function sightOf(media: Media, reader: PictureReader): Promise<Picture> {
	const key = (await media.nextKeyTime(sightSec)) ?? 0;
	if (key > 0 && key <= latestSightSec)
		try {
			return await reader.frameAt(key);
		} catch {
			// Its beginning may be whole.
		}
	return reader.frameAt(0);
}
