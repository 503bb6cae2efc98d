/*
 * Renders one tile per preset by running the same photo through a retouch and cropping the result
 * around the face. The photo is fetched once, a face and a subject are found in it, and the
 * subject becomes a mask that serves every preset. The presets then go one after another, as they
 * share one canvas.
 */
import { drawMask } from "../../engine/mask/maskPicture.ts";
import type { FaceMesh } from "../../engine/photo/retouch/face/mesh/faceFrame.ts";
import { type Retouch, retouch } from "../../engine/photo/retouch/retouch.ts";
import { modelEngine } from "../../src/native/modelEngine.ts";

const maskFile = "mask.png";

/**
 * Draws the tiles of some presets, as WebP files in base64 by their ids: a face after what
 * each of them does. `zoom`: so many heights of the face are seen.
 */
export async function drawFace<Entry>(
	presets: Readonly<Record<string, Entry>>,
	size: number,
	zoom: number,
	changeOf: (entry: Entry, mesh: FaceMesh, mask: string) => Retouch,
): Promise<Record<string, string>> {
	const file = await (await fetch("/pictures/face")).blob();
	const photo = await createImageBitmap(file);
	// Each engine call gets a bitmap of its own, so nothing done to that one can reach `photo`,
	// which is needed until the last preset.
	const copy = () => createImageBitmap(file);
	const [face] = await modelEngine.calls.findFaces(await copy());
	const subject = await modelEngine.calls.subjectOf(await copy());
	if (!face || !subject) throw new Error("There is nobody in the picture.");
	const mask = new File([await drawMask(subject).convertToBlob()], maskFile);
	const { x, y, width, height } = face.box;
	const side = Math.min(photo.height, height * photo.height * zoom);
	// Turns a centre into the start of a crop that stays within the photo: with a side of 600 in a
	// length of 1000, a centre at 200 gives 0 rather than -100, and one at 900 gives 400.
	const inside = (at: number, length: number) =>
		Math.max(0, Math.min(length - side, at - side / 2));
	const left = inside((x + width / 2) * photo.width, photo.width);
	const top = inside((y + height * 0.45) * photo.height, photo.height);
	const canvas = new OffscreenCanvas(size, size);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	const tiles: Record<string, string> = {};
	for (const [id, entry] of Object.entries(presets)) {
		const change = changeOf(entry, face.points, maskFile);
		const result = await retouch(photo, [change], async () => mask);
		context.drawImage(result, left, top, side, side, 0, 0, size, size);
		result.close();
		const blob = await canvas.convertToBlob({
			type: "image/webp",
			quality: 0.82,
		});
		const bytes = Array.from(new Uint8Array(await blob.arrayBuffer()));
		tiles[id] = btoa(bytes.map((byte) => String.fromCharCode(byte)).join(""));
	}
	return tiles;
}
