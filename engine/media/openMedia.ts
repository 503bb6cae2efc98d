/*
 * Chooses an opener by a file's first bytes, not by its name or declared type. Stickers are looked
 * for first, then foreign formats, then pictures; whatever is left goes to openTracks, the only
 * one that gets `reading`.
 */
import type { Reading } from "./fileSource.ts";
import { openTracks } from "./film/openTracks.ts";
import { foreignFormatOf } from "./foreignFormat.ts";
import type { Media } from "./media.ts";
import { MediaError } from "./mediaError.ts";
import { imageTypeOf } from "./pictures/imageType.ts";
import { openImage } from "./pictures/openImage.ts";
import { stickerStart, VectorSticker } from "./pictures/vectorSticker.ts";

/** Opens any video, sound or picture; throws a `MediaError` that says why not. */
export async function openMedia(
	file: Blob,
	reading: Reading = "anyhow",
): Promise<Media> {
	if (file.size === 0) throw new MediaError("empty", "This file is empty.");
	// A shorter file gives fewer than 16 bytes, and the checks below have to cope with that.
	const start = new Uint8Array(await file.slice(0, 16).arrayBuffer());
	if (new TextDecoder().decode(start).startsWith(stickerStart))
		return VectorSticker.open(file);
	const foreign = foreignFormatOf(start);
	if (foreign)
		throw new MediaError(
			"unsupported",
			`This device cannot open ${foreign} files. Save it as MP4 first.`,
		);
	const image = imageTypeOf(start);
	return image ? openImage(file, image) : openTracks(file, reading);
}
