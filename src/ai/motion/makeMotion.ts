import type { CameraWay } from "../../../engine/motion/cameraWay.ts";
import { whoDoes } from "../../jobs/whoDoes.ts";
import { makeByServer } from "../makeByServer.ts";
import type { Making } from "../useMaking.ts";
import { filmPhoto, type MovablePhoto } from "./movablePhoto.ts";

/** Who films photos: this phone, if it can write films. */
export const whoFilms = () =>
	whoDoes("/image/parallax", typeof VideoEncoder !== "undefined");

/** Makes the film of a photo; gives its path, or nothing when the user has been told why not. */
export const makeMotion = (
	photo: File,
	movable: MovablePhoto,
	way: CameraWay,
	making: Making,
): Promise<string | undefined> =>
	whoFilms() === "server"
		? makeByServer(
				{
					feature: "parallax",
					route: "/image/parallax",
					files: { image: photo },
					options: { motion_type: way },
				},
				making,
			)
		: filmPhoto(movable, way, making.onProgress);
