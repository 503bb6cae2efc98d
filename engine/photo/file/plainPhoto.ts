import {
	type FilePart,
	hasPixelsAt,
	partsOf,
} from "../../media/pictures/fileParts.ts";
import { shareableNotes } from "./cameraNotes.ts";
import { pngPart, tellAbout } from "./photoFile.ts";

/** Without these, a JPEG or PNG can't be seen, or not in its colours. */
const needed =
	/^(db|c\w|dd|ee|IHDR|PLTE|tRNS|iCCP|sRGB|gAMA|cHRM|cICP|sBIT|pHYs)$/;

/**
 * A JPEG or PNG with nothing but its pixels, its colours, and when and how it was taken. What
 * others have written before, among or behind them stays here: places, names, a film. Nothing
 * for any other file, nor where something unknown lies before the pixels.
 */
export async function plainPhoto(photo: Blob): Promise<Blob | undefined> {
	const bytes = new Uint8Array(await photo.arrayBuffer());
	const parts = partsOf(bytes);
	const [first] = parts;
	if (!first) return undefined;
	const start = parts.at(-1)?.end ?? bytes.length;
	if (!hasPixelsAt(bytes, start)) return undefined;
	const picture = new Blob(
		[
			bytes.subarray(0, first.start),
			...parts
				.filter(isNeeded)
				.map(({ start, end }) => bytes.subarray(start, end)),
			...pixelsFrom(bytes, start),
		],
		{ type: photo.type },
	);
	const notes = await shareableNotes(photo, { withTurn: true });
	return tellAbout(picture, { notes });
}

const startsWith = ({ content }: FilePart, text: string) =>
	[...text].every((letter, at) => content[at] === letter.charCodeAt(0));

const isNeeded = (part: FilePart) =>
	needed.test(part.name) ||
	(part.name === "e0" && startsWith(part, "JFIF\0")) ||
	(part.name === "e2" && startsWith(part, "ICC_PROFILE\0"));

function pixelsFrom(
	bytes: Uint8Array<ArrayBuffer>,
	start: number,
): Uint8Array<ArrayBuffer>[] {
	let end = start;
	if (bytes[0] === 0x89) {
		const view = new DataView(bytes.buffer);
		while (end + 12 <= bytes.length && view.getUint32(end + 4) === 0x49444154)
			end += 12 + view.getUint32(end);
		return [bytes.subarray(start, end), pngPart("IEND", new Uint8Array())];
	}
	// Among the pixels of a JPEG, these two bytes only stand at their end.
	do end = bytes.indexOf(0xff, end) + 1;
	while (end > 0 && bytes[end] !== 0xd9);
	return [bytes.subarray(start, end > 0 ? end + 1 : bytes.length)];
}
