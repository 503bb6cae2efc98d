import { eyeLids, openingOf } from "../face/mesh/eyeLids.ts";
import type { FaceFrame, Way } from "../face/mesh/faceFrame.ts";
import type { Point } from "../pull.ts";

/** How far glasses bend around a face, and lean towards its cheeks. */
const bend = 0.6;
const lean = 0.1;
const bridgeOfNose = 168;
const beforeEars = [127, 356] as const;
/** From there to where side pieces lie on the ears. */
const toEar = { out: 0.02, down: -0.02, back: 0.1 };
/** People stand so far from who takes their photo, in widths of their face. */
const cameraWidths = 5;
/** So far below the eyes lies the middle of the lenses. */
const lensDrop = 0.022;

/** Where glasses sit on a face: on the bridge of its nose, level with its eyes. */
export class GlassesFrame {
	readonly #eyes: Way;
	readonly #out: number;
	/** Eyes are not always level with the ears. */
	readonly #tilt: number;
	/** So far across and down does a way lead that leads back towards the ears by one. */
	readonly #backwards: readonly [across: number, down: number];

	constructor(readonly face: FaceFrame) {
		const middles = eyeLids.map((eye) => face.at(...openingOf(eye)));
		const [left, right] = middles as [Way, Way];
		const nose = face.at(bridgeOfNose);
		const half = (axis: 0 | 1 | 2) => (left[axis] + right[axis]) / 2;
		const eyes: Way = [half(0), half(1), half(2)];
		const away = wayTo(nose, eyes);
		const [across, down, out] = face.axes;
		const along = (way: Way, axis: Way) =>
			(way[0] * axis[0] + way[1] * axis[1] + way[2] * axis[2]) /
			face.width ** 2;
		const apart = wayTo(right, left);
		this.#tilt = along(apart, down) / along(apart, across);
		const toEars = wayTo(face.at(...beforeEars), eyes);
		const far = toEar.back - along(toEars, out);
		this.#backwards = [
			along(toEars, across) / far,
			(along(toEars, down) + toEar.down) / far,
		];
		// The nose says where the middle is, also of a face whose eyes are not quite even.
		const aside = along(away, across) * 0.5;
		this.#eyes = [
			eyes[0] + across[0] * aside,
			eyes[1] + across[1] * aside,
			eyes[2] + across[2] * aside,
		];
		this.#out = Math.max(0.05, along(away, out)) + 0.015;
	}

	/** Where a place of the glasses is seen; `back` leads from their front towards the ears. */
	place(x: number, y: number, back = 0): Point {
		const { axes, width } = this.face;
		const deep = bend * x * x + back;
		const way: Way = [
			x + deep * this.#backwards[0],
			y + lensDrop + x * this.#tilt + deep * this.#backwards[1],
			this.#out - lean * y - deep + x * this.#backwards[0],
		];
		const [right, down] = this.face.way(way);
		const [across, level, out] = axes;
		const away = way[0] * across[2] + way[1] * level[2] + way[2] * out[2];
		const size = cameraWidths / (cameraWidths + away / width);
		return [this.#eyes[0] + right * size, this.#eyes[1] + down * size];
	}

	/** Where the side piece on one side lies on the ear. */
	ear(side: 0 | 1): Point {
		const [x, y] = this.face.at(beforeEars[side]);
		const [right, down] = this.face.way([
			side ? toEar.out : -toEar.out,
			toEar.down,
			-toEar.back,
		]);
		return [x + right, y + down];
	}
}

const wayTo = (to: Way, from: Way): Way => [
	to[0] - from[0],
	to[1] - from[1],
	to[2] - from[2],
];
