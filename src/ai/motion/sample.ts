/*
 * Loads a picture and its ready-made depth picture together, and turns the latter's pixels into
 * Depths by way of a canvas.
 */
import { depthsIn } from "../../../engine/motion/depths.ts";
import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import type { MovablePhoto } from "./movablePhoto.ts";

/** What shows the ways before the user has chosen a photo. */
export async function readSample(): Promise<MovablePhoto> {
	const read = async (name: string) =>
		createImageBitmap(await openStorageFile(`assets/ai/${name}`));
	const [picture, depths] = await Promise.all([
		read("motion.webp"),
		read("motionDepths.png"),
	]);
	// Read before close, after which a bitmap reports a size of 0.
	const { width, height } = depths;
	const context = new OffscreenCanvas(width, height).getContext("2d");
	if (!context) throw new Error("There is no canvas to look at pictures.");
	context.drawImage(depths, 0, 0);
	depths.close();
	return {
		picture,
		depths: depthsIn(context.getImageData(0, 0, width, height)),
	};
}
