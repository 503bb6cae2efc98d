import type { CameraWay } from "../../../engine/motion/cameraWay.ts";
import type { IconName } from "../../ui/icons/drawings.ts";

/** The ways of the camera, as they are listed and named. */
export const wayButtons: readonly (readonly [CameraWay, IconName])[] = [
	["up_down", "panDown"],
	["down_up", "panUp"],
	["left_to_right", "panRigth"],
	["right_to_left", "panLeft"],
	["zoom_in", "zoomIn"],
	["zoom_out", "zoomOut"],
	["shake_side", "panRigthLeft"],
	["shake_up", "panUpDown"],
	["circle", "circle"],
	["circle_in", "circleIn"],
	["circle_out", "circleOut"],
];
