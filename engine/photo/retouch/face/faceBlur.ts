import { dotsAt } from "../../../render/faces/dotsShader.ts";
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import type { Area } from "../../../render/placement.ts";
import type { Point } from "../pull.ts";
import type { Retoucher } from "../retoucher.ts";
import { areaAround } from "./mesh/softLayer.ts";

/** Where a face lies in the photo, as fractions of it. */
interface FaceBox {
	x: number;
	y: number;
	width: number;
	height: number;
}

export interface FaceBlur {
	faces: readonly FaceBox[];
	/** From 0 to 100. */
	value: number;
}

const shader = `${dotsAt}
uniform sampler2D uBlurred;
uniform vec4 uFace;
vec4 redraw(vec2 place) {
	float face = 1.0 - smoothstep(0.85, 1.1, length((place - uFace.xy) / uFace.zw));
	return mix(photoAt(place), dotsAt(uBlurred, place), face);
}`;

/** Makes faces unrecognisable, more so the larger the value is. */
export const faceBlur: Retoucher<FaceBlur> = async (
	photo,
	{ faces, value },
) => {
	let result = photo;
	for (const face of faces) {
		const [x, across] = [face.x * photo.width, face.width * photo.width];
		const [y, down] = [face.y * photo.height, face.height * photo.height];
		const corners: Point[] = [
			[x, y],
			[x + across, y + down],
		];
		const part = areaAround(corners, Math.max(across, down) * 0.25, photo);
		// So few pixels are left of the face's width: from the middle on nobody knows it any more.
		const detail = 24 * (1 - value / 100) ** 3 + 3.5;
		const uBlurred = shrunk(result, part, (detail * part.width) / across);
		const before = result;
		result = await redrawPart(before, {
			part,
			shader,
			layers: { uBlurred },
			values: {
				uFace: [
					(x + across / 2 - part.left) / part.width,
					(y + down / 2 - part.top) / part.height,
					(across * 0.62) / part.width,
					(down * 0.62) / part.height,
				],
			},
		});
		if (before !== photo) before.close();
	}
	return result === photo ? createImageBitmap(photo) : result;
};

/** A part of the photo of only so many pixels across; each is the middle of what was there. */
function shrunk(
	photo: ImageBitmap,
	{ left, top, width, height }: Area,
	pixels: number,
): OffscreenCanvas {
	let canvas: OffscreenCanvas | undefined;
	let steps = Math.max(0, Math.ceil(Math.log2(width / pixels)));
	// By halves at most: a larger step would leave pixels out.
	while (!canvas || steps-- > 0) {
		const across = Math.max(2, Math.round(pixels * 2 ** Math.max(0, steps)));
		const smaller = new OffscreenCanvas(
			across,
			Math.max(2, Math.round((across * height) / width)),
		);
		const context = smaller.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		const area = [0, 0, smaller.width, smaller.height] as const;
		if (canvas) context.drawImage(canvas, ...area);
		else context.drawImage(photo, left, top, width, height, ...area);
		canvas = smaller;
	}
	return canvas;
}
