import { headOf, partsOf } from "./fileParts.ts";

/** Whether a picture's file says that it holds several to be shown one after the other. */
export async function isMoving(file: Blob): Promise<boolean> {
	const start = new Uint8Array(await file.slice(0, 21).arrayBuffer());
	const text = String.fromCharCode(...start);
	if (text.startsWith("GIF8") || text.slice(4, 12) === "ftypavis") return true;
	if (text.slice(8, 16) === "WEBPVP8X") return ((start[20] ?? 0) & 2) !== 0;
	if (!text.startsWith("\x89PNG")) return false;
	return partsOf(await headOf(file)).some(({ name }) => name === "acTL");
}
