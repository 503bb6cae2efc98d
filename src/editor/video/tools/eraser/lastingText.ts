import {
	type MaskPicture,
	readMask,
} from "../../../../../engine/mask/maskPicture.ts";
import { middleOf } from "../../../../../engine/models/letters/textLines.ts";
import type { textsAsShown } from "./textsAsShown.ts";

/** So coarse that gaps between letters count as text. */
const coarse = { width: 16, height: 16 };
/** So often it is read what a film shows after its text was erased. */
const everySec = 1;

/** Reads now and then in a film whether an erased text is still there. */
export class LastingText {
	readonly #covered: MaskPicture;
	#readSec = Number.NEGATIVE_INFINITY;
	#read = 0;
	#times: number[] = [];

	constructor(
		mask: HTMLCanvasElement,
		private readonly findTexts: ReturnType<typeof textsAsShown>,
	) {
		this.#covered = readMask(mask, coarse);
	}

	async read(picture: ImageBitmap, timeSec: number): Promise<void> {
		if (timeSec - this.#readSec < everySec) return;
		this.#readSec = timeSec;
		this.#read++;
		const texts = await this.findTexts(await createImageBitmap(picture));
		const { width, height, alpha } = this.#covered;
		const isThere = texts.some(({ corners }) => {
			const { x, y } = middleOf(corners);
			return alpha[Math.floor(y * height) * width + Math.floor(x * width)];
		});
		if (isThere) this.#times.push(timeSec);
	}

	/** When it is seen first, if ever. */
	get firstSec(): number | undefined {
		return this.#times[0];
	}

	/** Whether it is seen about as often as not. */
	get isMostlyThere(): boolean {
		return this.#times.length > this.#read / 2;
	}
}
