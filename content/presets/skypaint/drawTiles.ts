/*
 * Makes the tiles in a browser from the finished pictures of the skies, so these have to be
 * rendered before.
 */
import { presets } from "./presets.ts";

/** Each sky, seen small. */
export async function drawTiles(size: number): Promise<Record<string, string>> {
	const tiles: Record<string, string> = {};
	for (const id of Object.values(presets).flatMap(Object.keys)) {
		const file = await fetch(
			`/packages/gui_editor/assets/skypaint/skies/${id}.webp`,
		);
		const sky = await createImageBitmap(await file.blob());
		const canvas = new OffscreenCanvas(size, size);
		const context = canvas.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		context.imageSmoothingQuality = "high";
		// Takes the middle square: of 2048 by 1366 pixels, the 1366 columns from x = 341 on, with
		// as much cut off on either side.
		const side = sky.height;
		const left = (sky.width - side) / 2;
		context.drawImage(sky, left, 0, side, side, 0, 0, size, size);
		const tile = await canvas.convertToBlob({ type: "image/webp" });
		const bytes = new Uint8Array(await tile.arrayBuffer());
		tiles[id] = btoa(String.fromCharCode(...bytes));
	}
	return tiles;
}
