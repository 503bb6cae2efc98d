import { colorsIn } from "../face/mesh/colorsIn.ts";
import { skinOf } from "../face/mesh/faceColors.ts";
import { FaceFrame, type FaceMesh } from "../face/mesh/faceFrame.ts";
import { slopesOf } from "../face/mesh/relief.ts";
import { areaAround } from "../face/mesh/softLayer.ts";

/** Bare skin that looks into many directions: forehead, cheeks, nose and chin. */
const skin = [
	...[69, 104, 108, 151, 337, 333, 299, 116, 117, 50, 205, 187, 345, 346],
	...[280, 425, 411, 195, 5, 51, 281, 199, 208, 428, 123, 352, 147, 376],
];

/** The light that already falls on some faces. */
export interface OwnLight {
	/** From 0 to 1. */
	skin: number;
	/** How much lighter what looks to the viewer's right is than what looks to the left. */
	side: number;
	/** The same for what looks down and up. */
	below: number;
}

/** Tells by the skin of faces how a photo was lit. */
export function ownLight(
	photo: ImageBitmap,
	faces: readonly FaceMesh[],
): OwnLight | undefined {
	const lights = faces.map((mesh) =>
		lightOn(photo, new FaceFrame(mesh, photo)),
	);
	const [first] = lights;
	if (!first) return undefined;
	// The largest face comes first, and tells most.
	const mean = (of: (light: OwnLight) => number) => {
		const weights = lights.map((_, at) => 0.5 ** at);
		const sum = lights.reduce(
			(sum, light, at) => sum + (weights[at] as number) * of(light),
			0,
		);
		return sum / weights.reduce((a, b) => a + b);
	};
	return {
		skin: mean(({ skin }) => skin),
		side: mean(({ side }) => side),
		below: mean(({ below }) => below),
	};
}

function lightOn(photo: ImageBitmap, frame: FaceFrame): OwnLight {
	const size = frame.width * 0.04;
	const part = areaAround(frame.points(skin), size, photo);
	const slopes = slopesOf(frame, part);
	const [typical] = skinOf(frame, photo);
	let [w, sx, sy, sl] = [0, 0, 0, 0];
	let [xx, yy, xl, yl] = [0, 0, 0, 0];
	for (const [x, y] of frame.points(skin)) {
		const column = Math.floor(((x - part.left) / part.width) * slopes.width);
		const row = Math.floor(((y - part.top) / part.height) * slopes.height);
		const cell = (row * slopes.width + column) * 2;
		const [across, down] = [
			slopes.numbers[cell] ?? 0,
			slopes.numbers[cell + 1] ?? 0,
		];
		const long = Math.hypot(across, down, 1);
		const spot = new Path2D();
		spot.arc(x, y, size / 2, 0, Math.PI * 2);
		const colors = colorsIn(photo, areaAround([[x, y]], size / 2, photo), spot);
		const light =
			colors.reduce((sum, [light]) => sum + light, 0) / (colors.length || 1);
		// Hair and glasses are no skin.
		if (light < typical * 0.45) continue;
		const [nx, ny, l] = [across / long, down / long, (light / typical) ** 3];
		w++;
		sx += nx;
		sy += ny;
		sl += l;
		xx += nx * nx;
		yy += ny * ny;
		xl += nx * l;
		yl += ny * l;
	}
	const rise = (sum: number, squares: number, products: number) =>
		w
			? (products - (sum * sl) / w) / (squares - (sum * sum) / w + w * 0.02)
			: 0;
	return { skin: typical, side: rise(sx, xx, xl), below: rise(sy, yy, yl) };
}
