import { readableCanvas } from "../media/readableCanvas.ts";
import { drawArea, type Picture } from "./modelPicture.ts";

/** Notices when a film goes on with another picture altogether. */
export class CutFinder {
	static readonly #size = { width: 32, height: 18 };
	readonly #context = readableCanvas(CutFinder.#size, "low").context;
	#last?: Uint8ClampedArray;

	/** `mostChange`: of 255 levels, so much a picture changes to the next one without a cut. */
	constructor(private readonly mostChange: number) {}

	isCut(picture: Picture): boolean {
		const { width, height } = picture;
		const centre = { x: width / 2, y: height / 2 };
		const { data } = drawArea(this.#context, picture, {
			centre,
			width,
			height,
		});
		const last = this.#last;
		this.#last = data;
		if (!last) return false;
		let difference = 0;
		for (let at = 0; at < data.length; at++)
			difference += Math.abs((data[at] as number) - (last[at] as number));
		// A fourth of the values are opacities, which never change.
		return difference / (data.length * 0.75) > this.mostChange;
	}
}
