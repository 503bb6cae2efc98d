import type { Area } from "../../../render/placement.ts";
import type { Point } from "../pull.ts";
import type { FaceFrame, Way } from "./mesh/faceFrame.ts";
import { areaAround } from "./mesh/softLayer.ts";
import { teethOf } from "./teeth.ts";

/** The edges of both lips towards each other, from corner to corner. */
const upperEdge = [78, 191, 80, 81, 82, 13, 312, 311, 310, 415, 308];
const lowerEdge = [78, 95, 88, 178, 87, 14, 317, 402, 318, 324, 308];
const lineCells = 64;

/** A mouth in widths of its face: x from its middle to the viewer's right, y from there down. */
interface MouthPlace {
	/** The part of the photo that moves with it. */
	part: Area;
	/** From places in the part to x and y. */
	rows: readonly [readonly number[], readonly number[]];
	/** Half its width, and how far below it the chin ends. */
	half: number;
	toChin: number;
	/** How high the edge of each lip is, from -2 to 2 halves of the width. */
	edges: { width: number; height: number; numbers: Float32Array };
}

/** GLSL: where the edges of the upper and of the lower lip are at an x. */
export const edgesShader = `
uniform sampler2D uEdges;
uniform vec3 uX, uY;
vec2 edgesAt(float x, float half_) { return texture(uEdges, vec2(0.5 + 0.25 * x / half_, 0.5)).xy; }
`;

export function mouthPlace(photo: ImageBitmap, frame: FaceFrame): MouthPlace {
	const [across, down] = frame.axes;
	const area = across[0] * down[1] - across[1] * down[0];
	const middle = frame.at(78, 308);
	const inFace = ([x, y]: Way | readonly [number, number]) =>
		[
			(x * down[1] - y * down[0]) / area,
			(y * across[0] - x * across[1]) / area,
		] as const;
	const fromMiddle = (...points: readonly number[]) => {
		const [x, y] = frame.at(...points);
		return inFace([x - middle[0], y - middle[1]]);
	};
	const [upper, lower] = [upperEdge, lowerEdge].map((edge) =>
		edge.map((point) => fromMiddle(point)),
	) as [ReturnType<typeof fromMiddle>[], ReturnType<typeof fromMiddle>[]];
	const half = fromMiddle(308)[0];
	const toChin = fromMiddle(152)[1] - fromMiddle(13, 14)[1];
	const corners = [-0.25, 2 * toChin + 0.1].flatMap((y) =>
		[-0.8, 0.8].map((x): Point => {
			const [right, below] = frame.way([x, y, 0]);
			return [middle[0] + right, middle[1] + below];
		}),
	);
	const part = areaAround(corners, 0, photo);
	const row = (axis: 0 | 1) => [
		inFace([part.width, 0])[axis],
		inFace([0, part.height])[axis],
		inFace([part.left - middle[0], part.top - middle[1]])[axis],
	];
	const numbers = Float32Array.from({ length: lineCells * 2 }, (_, at) => {
		const x = ((Math.floor(at / 2) + 0.5) / lineCells) * 4 - 2;
		return heightAt(at % 2 ? lower : upper, x * half);
	});
	return {
		part,
		rows: [row(0), row(1)],
		half,
		toChin,
		edges: { width: lineCells, height: 1, numbers },
	};
}

/** How high a line runs at a place; beyond its ends it goes on level. */
function heightAt(
	points: readonly (readonly [number, number])[],
	x: number,
): number {
	const next = points.findIndex(([to]) => to >= x);
	const [to, from] = [points.at(next), points[next - 1]];
	if (!to) return 0;
	if (!from || next < 0) return to[1];
	return from[1] + ((to[1] - from[1]) * (x - from[0])) / (to[0] - from[0]);
}

/** Whether lips lie on each other, or nearly so. */
export const isMouthClosed = (photo: ImageBitmap, frame: FaceFrame): boolean =>
	gapOf(frame) < 0.03 && teethOf(frame, photo).seen < 0.6;

/** How far the lips are from each other, in widths of the face. */
export function gapOf(frame: FaceFrame): number {
	const [upper, lower] = [frame.at(13), frame.at(14)];
	return Math.hypot(upper[0] - lower[0], upper[1] - lower[1]) / frame.width;
}
