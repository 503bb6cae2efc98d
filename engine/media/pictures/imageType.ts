export type ImageType =
	| "image/jpeg"
	| "image/png"
	| "image/gif"
	| "image/webp"
	| "image/bmp"
	| "image/avif"
	| "image/heic"
	| "image/tiff";

/** The kind of picture that a file's first bytes announce, if any. */
export function imageTypeOf(start: Uint8Array): ImageType | undefined {
	const text = String.fromCharCode(...start.subarray(0, 16));
	if (text.startsWith("\xff\xd8\xff")) return "image/jpeg";
	if (text.startsWith("\x89PNG")) return "image/png";
	if (text.startsWith("GIF8")) return "image/gif";
	if (text.startsWith("RIFF") && text.slice(8, 12) === "WEBP")
		return "image/webp";
	if (text.startsWith("II*\0") || text.startsWith("MM\0*")) return "image/tiff";
	if (text.startsWith("BM")) return "image/bmp";
	if (text.slice(4, 8) !== "ftyp") return undefined;
	const brand = text.slice(8, 12);
	if (brand === "avif" || brand === "avis") return "image/avif";
	if (["heic", "heix", "heim", "heis", "hevc", "mif1", "msf1"].includes(brand))
		return "image/heic";
	return undefined;
}
