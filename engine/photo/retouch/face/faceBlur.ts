import type { Area } from "../../../render/placement.ts";
import type { Point } from "../pull.ts";
import { redrawPart } from "../redrawPart.ts";
import type { Retoucher } from "../retouch.ts";
import { areaAround } from "./softLayer.ts";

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

const shader = `
uniform sampler2D uBlurred;
uniform vec2 uCells;
// Smooth between few pixels, without corners.
vec4 blurredAt(vec2 place) {
	vec2 at = place * uCells - 0.5;
	vec2 f = fract(at);
	vec2 middle = floor(at) + 0.5;
	vec2 w0 = (1.0 - f) * (1.0 - f) * (1.0 - f) / 6.0;
	vec2 w1 = (4.0 + 3.0 * f * f * (f - 2.0)) / 6.0;
	vec2 w3 = f * f * f / 6.0;
	vec2 w2 = 1.0 - w0 - w1 - w3;
	vec2 low = (middle - 1.0 + w1 / (w0 + w1)) / uCells;
	vec2 high = (middle + 1.0 + w3 / (w2 + w3)) / uCells;
	vec2 from = w0 + w1;
	return mix(
		mix(texture(uBlurred, high), texture(uBlurred, vec2(low.x, high.y)), from.x),
		mix(texture(uBlurred, vec2(high.x, low.y)), texture(uBlurred, low), from.x),
		from.y);
}
uniform vec4 uFace;
vec4 redraw(vec2 place) {
	float face = 1.0 - smoothstep(0.85, 1.1, length((place - uFace.xy) / uFace.zw));
	return mix(photoAt(place), blurredAt(place), face);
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
		// So few pixels are left of the face's width.
		const detail = 40 * (1 - value / 100) ** 2 + 4;
		const uBlurred = shrunk(result, part, (detail * part.width) / across);
		const before = result;
		result = await redrawPart(before, {
			...{ part, shader },
			layers: { uBlurred },
			values: {
				uCells: [uBlurred.width, uBlurred.height],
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
