import type { FaceBlurNow } from "../../protocol/faceBlur.ts";
import {
	fadeFrom,
	type HiddenFace,
	hiddenFace,
	looksEach,
} from "../faces/hiddenFace.ts";

/** One of the three parts of a decoded picture: its brightness, or a difference of colours. */
interface Plane {
	values: Uint8Array;
	width: number;
	height: number;
}

/** Makes faces unrecognisable in the planes of a picture, just as shaders do it. */
export function hideFaces(
	planes: Uint8Array,
	width: number,
	height: number,
	{ blurRadius, targetFaces }: FaceBlurNow,
): void {
	const all = width * height;
	const half = { width: width / 2, height: height / 2 };
	const parts: Plane[] = [
		{ values: planes.subarray(0, all), width, height },
		{ values: planes.subarray(all, (all * 5) / 4), ...half },
		{ values: planes.subarray((all * 5) / 4), ...half },
	];
	const faces = targetFaces.map((face) => hiddenFace(face, blurRadius));
	for (const plane of parts) {
		const dots = faces.map((face) => dotsOf(plane, face));
		for (const [index, face] of faces.entries())
			layDots(plane, face, dots[index] as Float32Array);
	}
}

/** Each dot has the mean value of what it takes the place of, looked at in some places. */
function dotsOf(plane: Plane, face: HiddenFace): Float32Array {
	const { values, width, height } = plane;
	const { dots } = face;
	const columns = looks(face.left, face.width, dots, width);
	const rows = looks(face.top, face.height, dots, height);
	const means = new Float32Array(dots * dots);
	for (const [down, y] of rows.entries()) {
		const row = Math.floor(down / looksEach) * dots;
		for (const [across, x] of columns.entries())
			(means[row + Math.floor(across / looksEach)] as number) +=
				(values[y * width + x] as number) / looksEach ** 2;
	}
	return means;
}

/** Which pixels are looked at; outside the picture, the nearest ones of it. */
const looks = (from: number, length: number, dots: number, size: number) =>
	Array.from({ length: dots * looksEach }, (_, at) => {
		const share = (at + 0.5) / (dots * looksEach);
		const pixel = Math.floor((from + length * share) * size);
		return Math.min(Math.max(pixel, 0), size - 1);
	});

/** What a pixel of a row or column takes from the three dots that are nearest to it. */
interface Mix {
	dots: readonly [number, number, number];
	weights: readonly [number, number, number];
}

function mixAt(share: number, count: number): Mix {
	const at = share * count;
	const dot = Math.floor(at);
	const part = at - dot - 0.5;
	const within = (index: number) => Math.min(Math.max(index, 0), count - 1);
	return {
		dots: [within(dot - 1), within(dot), within(dot + 1)],
		weights: [
			0.5 * (0.5 - part) ** 2,
			0.75 - part ** 2,
			0.5 * (0.5 + part) ** 2,
		],
	};
}

/** The pixels between two places, and how far along the way each of them is. */
function pixelsOf(from: number, length: number, size: number) {
	const start = Math.max(0, Math.ceil(from * size - 0.5));
	const end = Math.min(size, Math.floor((from + length) * size + 0.5));
	return {
		start,
		shares: Array.from(
			{ length: Math.max(0, end - start) },
			(_, at) => ((start + at + 0.5) / size - from) / length,
		),
	};
}

function layDots(plane: Plane, face: HiddenFace, means: Float32Array): void {
	const { values, width, height } = plane;
	const { dots } = face;
	const across = pixelsOf(face.left, face.width, width);
	const down = pixelsOf(face.top, face.height, height);
	const count = across.shares.length;
	// Each row of dots as wide as the face: all rows of pixels are mixed from these.
	const rows = Array.from({ length: dots }, () => new Float32Array(count));
	const away = new Float32Array(count);
	for (const [x, share] of across.shares.entries()) {
		const { dots: from, weights } = mixAt(share, dots);
		for (const [row, mixed] of rows.entries())
			for (const i of [0, 1, 2] as const)
				(mixed[x] as number) +=
					weights[i] * (means[row * dots + from[i]] as number);
		away[x] = (2 * share - 1) ** 2;
	}
	for (const [y, share] of down.shares.entries()) {
		const { dots: from, weights } = mixAt(share, dots);
		const [a, b, c] = from.map((row) => rows[row]) as [
			...[Float32Array, Float32Array, Float32Array],
		];
		const [u, v, w] = weights;
		const start = (down.start + y) * width + across.start;
		const awayDown = (2 * share - 1) ** 2;
		for (let x = 0; x < count; x++) {
			const awaySquared = (away[x] as number) + awayDown;
			if (awaySquared >= 1) continue;
			const value =
				u * (a[x] as number) + v * (b[x] as number) + w * (c[x] as number);
			if (awaySquared <= fadeFrom ** 2) values[start + x] = value + 0.5;
			else {
				const below = values[start + x] as number;
				const opacity = opacityAt(Math.sqrt(awaySquared));
				values[start + x] = below + (value - below) * opacity + 0.5;
			}
		}
	}
}

function opacityAt(away: number): number {
	const share = (away - fadeFrom) / (1 - fadeFrom);
	return 1 - share * share * (3 - 2 * share);
}
