import type { Size } from "../../../../render/placement.ts";
import type { Point, Pull } from "../../pull.ts";

/**
 * The 468 points of a face's surface and 10 of its irises: fractions of the photo's width
 * and height, and how deep they lie, as a fraction of its width (what is nearer is less).
 */
export type FaceMesh = readonly { x: number; y: number; z: number }[];

/** Across the face to the viewer's right, down it, and out of it; or a point like that. */
export type Way = readonly [x: number, y: number, z: number];

/** Places of the mesh that tools speak of; those in pairs stand left and right of the viewer. */
const places = {
	ears: [234, 454],
	top: 10,
	chin: 152,
} as const;

/** The edge of the face, from its top clockwise. */
export const outline = [
	...[10, 338, 297, 332, 284, 251, 389, 356, 454, 323, 361, 288],
	...[397, 365, 379, 378, 400, 377, 152, 148, 176, 149, 150, 136],
	...[172, 58, 132, 93, 234, 127, 162, 21, 54, 103, 67, 109],
];

/**
 * A face as it stands in a photo, in pixels. Lengths and ways are told in widths of the
 * face, turned as it is turned: what is drawn or moved so looks right from the side, too.
 */
export class FaceFrame {
	/** One width of the face in each of its directions, as the photo shows it. */
	readonly axes: readonly [across: Way, down: Way, out: Way];
	readonly width: number;

	constructor(
		readonly mesh: FaceMesh,
		readonly photo: Size,
	) {
		const across = minus(this.at(places.ears[1]), this.at(places.ears[0]));
		const down = minus(this.at(places.chin), this.at(places.top));
		this.width = Math.hypot(...across);
		const x = times(across, 1 / this.width);
		const level = minus(down, times(x, dot(x, down)));
		const y = times(level, 1 / Math.hypot(...level));
		const z: Way = [
			x[2] * y[1] - x[1] * y[2],
			x[0] * y[2] - x[2] * y[0],
			x[1] * y[0] - x[0] * y[1],
		];
		this.axes = [
			times(x, this.width),
			times(y, this.width),
			times(z, this.width),
		];
	}

	/** A point of the mesh, or the middle of several. */
	at(...indexes: readonly number[]): Way {
		const { width, height } = this.photo;
		let sum: Way = [0, 0, 0];
		for (const index of indexes) {
			const { x, y, z } = this.mesh[index] as FaceMesh[number];
			sum = plus(sum, [x * width, y * height, z * width]);
		}
		return times(sum, 1 / indexes.length);
	}

	/** The places of some points of the mesh in the photo. */
	points(indexes: readonly number[]): Point[] {
		return indexes.map((index) => {
			const [x, y] = this.at(index);
			return [x, y];
		});
	}

	/** Where a way leads in the photo. */
	way([x, y, z]: Way): Point {
		const [across, down, out] = this.axes;
		const along = (side: 0 | 1) =>
			x * across[side] + y * down[side] + z * out[side];
		return [along(0), along(1)];
	}

	/** What a ball, stretched by half axes along the face's directions, covers in the photo. */
	ellipse([x, y, z]: Way): Pull["reach"] {
		const [across, down, out] = this.axes;
		const spread = (one: 0 | 1, two: 0 | 1) =>
			x * x * across[one] * across[two] +
			y * y * down[one] * down[two] +
			z * z * out[one] * out[two];
		const [xx, xy, yy] = [spread(0, 0), spread(0, 1), spread(1, 1)];
		const area = xx * yy - xy * xy;
		return [yy / area, -xy / area, xx / area];
	}
}

const plus = (a: Way, b: Way): Way => [a[0] + b[0], a[1] + b[1], a[2] + b[2]];
const times = (a: Way, by: number): Way => [a[0] * by, a[1] * by, a[2] * by];
const minus = (a: Way, b: Way) => plus(a, times(b, -1));
const dot = (a: Way, b: Way) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
