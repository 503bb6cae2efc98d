import type { CameraWay } from "../../../engine/motion/cameraWay.ts";
import { type Depths, depthsOf } from "../../../engine/motion/depths.ts";
import { sizeWithin } from "../../../engine/render/placement.ts";
import { makeSavedCard } from "../../media/gallery/savedCard.ts";
import { modelEngine } from "../../native/modelEngine.ts";
import { motionEngine } from "../../native/motionEngine.ts";
import { newProjectMediaPath } from "../../project/folders/projectFolders.ts";

/** A photo that a camera can move over. */
export interface MovablePhoto {
	picture: ImageBitmap;
	depths: Depths;
}

/** Depths need no sharp edges. */
const longestSide = 480;

/** At once, as if it was of the open country. */
export async function readMovable(photo: Blob): Promise<MovablePhoto> {
	const picture = await motionEngine.calls.read(photo);
	return { picture, depths: depthsOf(picture) };
}

/** What the photo is about comes nearer. */
export async function withSubject({
	picture,
}: MovablePhoto): Promise<MovablePhoto> {
	const { width, height } = sizeWithin(picture, longestSide);
	const small = await createImageBitmap(picture, {
		resizeWidth: width,
		resizeHeight: height,
	});
	const found = await modelEngine.calls.subjectOf(small);
	if (!found) return { picture, depths: depthsOf(picture) };
	const { alpha, ...size } = found;
	const shares = Float32Array.from(alpha, (share) => share / 255);
	return { picture, depths: depthsOf(picture, { ...size, shares }) };
}

/** Films it, and keeps the film with the others; gives its path. */
export async function filmPhoto(
	{ picture, depths }: MovablePhoto,
	way: CameraWay,
	onProgress: (share: number) => void,
): Promise<string> {
	const path = newProjectMediaPath("parallax", "film.mp4");
	await motionEngine.calls.film(
		await createImageBitmap(picture),
		depths,
		way,
		path,
		onProgress,
	);
	void makeSavedCard(path);
	return path;
}
