import type { FaceBlurNow } from "../../project/engineProject.ts";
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

/** What one pixel of a row or column takes from three dots, and how far it is from the centre. */
interface Mix {
	dots: readonly [number, number, number];
	weights: readonly [number, number, number];
	away: number;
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
		away: (2 * share - 1) ** 2,
	};
}

function layDots(plane: Plane, face: HiddenFace, means: Float32Array): void {
	const { values, width, height } = plane;
	const { dots } = face;
	const start = (from: number, size: number) =>
		Math.max(0, Math.ceil(from * size - 0.5));
	const end = (to: number, size: number) =>
		Math.min(size, Math.floor(to * size + 0.5));
	const left = start(face.left, width);
	const columns: Mix[] = [];
	for (let x = left; x < end(face.left + face.width, width); x++)
		columns.push(mixAt(((x + 0.5) / width - face.left) / face.width, dots));
	const row = new Float32Array(dots);
	const last = end(face.top + face.height, height);
	for (let y = start(face.top, height); y < last; y++) {
		const down = mixAt(((y + 0.5) / height - face.top) / face.height, dots);
		for (let dot = 0; dot < dots; dot++) row[dot] = mix(means, down, dots, dot);
		let at = y * width + left;
		for (const across of columns) {
			const opacity = opacityAt(across.away + down.away);
			const value = mix(row, across, 1, 0);
			const below = values[at] as number;
			values[at++] = below + (value - below) * opacity + 0.5;
		}
	}
}

const mix = (
	from: Float32Array,
	{ dots: [a, b, c], weights: [u, v, w] }: Mix,
	step: number,
	offset: number,
) =>
	u * (from[a * step + offset] as number) +
	v * (from[b * step + offset] as number) +
	w * (from[c * step + offset] as number);

function opacityAt(awaySquared: number): number {
	if (awaySquared <= fadeFrom ** 2) return 1;
	if (awaySquared >= 1) return 0;
	const share = (Math.sqrt(awaySquared) - fadeFrom) / (1 - fadeFrom);
	return 1 - share * share * (3 - 2 * share);
}
