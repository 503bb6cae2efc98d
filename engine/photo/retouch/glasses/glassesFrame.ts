import { eyeLids, openingOf } from "../face/eyeLids.ts";
import type { FaceFrame, Way } from "../face/faceFrame.ts";
import type { Point } from "../pull.ts";

/** How far glasses bend around a face, and lean towards its cheeks. */
const bend = 0.19;
const lean = 0.1;
const bridgeOfNose = 168;
/** So far below the eyes lies the middle of the lenses. */
const below = 0.022;

/** Where glasses sit on a face: on the bridge of its nose, level with its eyes. */
export class GlassesFrame {
	readonly #eyes: Way;
	readonly #out: number;
	/** Eyes are not always level with the ears. */
	readonly #tilt: number;

	constructor(readonly face: FaceFrame) {
		const middles = eyeLids.map((eye) => face.at(...openingOf(eye)));
		const [left, right] = middles as [Way, Way];
		const nose = face.at(bridgeOfNose);
		const half = (axis: 0 | 1 | 2) => (left[axis] + right[axis]) / 2;
		const eyes: Way = [half(0), half(1), half(2)];
		const away: Way = [nose[0] - eyes[0], nose[1] - eyes[1], nose[2] - eyes[2]];
		const [across, down, out] = face.axes;
		const along = (way: Way, axis: Way) =>
			(way[0] * axis[0] + way[1] * axis[1] + way[2] * axis[2]) /
			face.width ** 2;
		const apart: Way = [
			right[0] - left[0],
			right[1] - left[1],
			right[2] - left[2],
		];
		this.#tilt = along(apart, down) / along(apart, across);
		// The nose says where the middle is, also of a face whose eyes are not quite even.
		const aside = along(away, across) * 0.5;
		this.#eyes = [
			eyes[0] + across[0] * aside,
			eyes[1] + across[1] * aside,
			eyes[2] + across[2] * aside,
		];
		this.#out = Math.max(0.05, along(away, out)) + 0.015;
	}

	/** Where a place of the glasses is seen; `back` leads from their front towards the head. */
	place(x: number, y: number, back = 0): Point {
		const out = this.#out - bend * x * x - lean * y - back;
		const [right, down] = this.face.way([x, y + below + x * this.#tilt, out]);
		return [this.#eyes[0] + right, this.#eyes[1] + down];
	}
}
