import type { Lab } from "../labColors.ts";
import type { Point } from "../pull.ts";
import { colorsIn, middleOf } from "./mesh/colorsIn.ts";
import { curve } from "./mesh/curves.ts";
import { skinOf } from "./mesh/faceColors.ts";
import { FaceFrame, type FaceMesh } from "./mesh/faceFrame.ts";
import { areaAround } from "./mesh/softLayer.ts";

/** The edge of the lips towards the teeth. */
const mouth = [
	...[78, 191, 80, 81, 82, 13, 312, 311, 310, 415],
	...[308, 324, 318, 402, 317, 14, 87, 178, 88, 95],
];

interface Teeth {
	/** The mouth's opening, as points and as a shape. */
	edge: readonly Point[];
	shape: Path2D;
	/** Where the teeth are well lit. */
	color: Lab;
	/** From 0, when lips hide them, to 1. */
	seen: number;
}

/** Teeth are the lightest in a mouth, and the least red of that. */
export function teethOf(frame: FaceFrame, photo: ImageBitmap): Teeth {
	const edge = frame.points(mouth);
	const shape = new Path2D(curve(edge, true));
	const colors = colorsIn(photo, areaAround(edge, 2, photo), shape);
	const light = colors
		.sort((a, b) => b[0] - a[0])
		.slice(0, Math.ceil(colors.length * 0.4))
		.sort((a, b) => a[1] - b[1]);
	const color = middleOf(light.slice(0, Math.ceil(light.length * 0.5)));
	if (!color) return { edge, shape, color: [0.8, 0, 0.04], seen: 0 };
	// Lips that hide all teeth are redder than skin.
	const paler = skinOf(frame, photo)[1] - color[1];
	const seen = Math.max(0, Math.min(1, paler * 100 + 0.2));
	return { edge, shape, color, seen };
}

export const showsTeeth = (photo: ImageBitmap, mesh: FaceMesh): boolean =>
	teethOf(new FaceFrame(mesh, photo), photo).seen > 0;
