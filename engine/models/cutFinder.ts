import { readableCanvas } from "../media/readableCanvas.ts";
import { drawArea, type Picture } from "./modelPicture.ts";

/** Pictures that are plain but for grain differ in nothing else. */
const grain = 50;

/**
 * Notices when a film goes on with another picture altogether, however dark both are: what
 * moves, also the camera, leaves most of a picture's lights and shadows near where they were.
 */
export class CutFinder {
	/** So small that whoever walks on is still nearly where they were. */
	static readonly #size = { width: 16, height: 9 };
	readonly #context = readableCanvas(CutFinder.#size).context;
	#last?: Uint8ClampedArray;

	/** `mostChange`: so much of what a picture shows changes to the next one without a cut, from 0 to 1. */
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
		return last !== undefined && changeOf(last, data) > this.mostChange;
	}
}

/** How much of two pictures' lights and shadows is not the same, whatever their brightness. */
function changeOf(before: Uint8ClampedArray, after: Uint8ClampedArray): number {
	const difference = varianceOf(
		before,
		(at) => (before[at] as number) - (after[at] as number),
	);
	const all =
		varianceOf(before, (at) => before[at] as number) +
		varianceOf(after, (at) => after[at] as number);
	return difference / (all + grain);
}

/** Of the colours; each fourth value is an opacity. */
function varianceOf(
	{ length }: Uint8ClampedArray,
	valueAt: (at: number) => number,
): number {
	let sum = 0;
	let squares = 0;
	for (let at = 0; at < length; at++) {
		if (at % 4 === 3) continue;
		const value = valueAt(at);
		sum += value;
		squares += value * value;
	}
	const count = length * 0.75;
	return squares / count - (sum / count) ** 2;
}
