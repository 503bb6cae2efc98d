import type { CameraWay } from "../../../engine/motion/cameraWay.ts";
import { resultOf } from "../../jobs/resultOf.ts";
import { startJob } from "../../jobs/startJob.ts";
import { whoDoes } from "../../jobs/whoDoes.ts";
import type { Making } from "../useMaking.ts";
import { filmPhoto, type MovablePhoto } from "./movablePhoto.ts";

/** Who films photos: this phone, if it can write films. */
export const whoFilms = () =>
	whoDoes("/image/parallax", typeof VideoEncoder !== "undefined");

/** Makes the film of a photo; gives its path, or nothing when the user has been told why not. */
export async function makeMotion(
	photo: File,
	movable: MovablePhoto,
	way: CameraWay,
	{ onProgress, signal }: Making,
): Promise<string | undefined> {
	if (whoFilms() !== "server") return filmPhoto(movable, way, onProgress);
	const job = await startJob({
		feature: "parallax",
		route: "/image/parallax",
		files: { image: photo },
		options: { motion_type: way },
	});
	return job && resultOf(job, signal, onProgress);
}
