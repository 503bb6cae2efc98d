import { readableCanvas } from "../../../engine/media/readableCanvas.ts";
import type { FoundText } from "../../../engine/models/findTexts.ts";
import {
	type MaskPicture,
	readMask,
} from "../../../engine/photo/mask/maskPicture.ts";
import type { Mask, Place } from "./mask.ts";

/** Selects lines of text: all at first, then each by a tap, which also lets it stay. */
export class TappedTexts {
	constructor(
		private readonly mask: Mask,
		private readonly texts: readonly FoundText[],
	) {}

	selectAll(): void {
		if (this.texts.length) this.mask.add(this.#maskOf(this.texts));
	}

	async tap(place: Place): Promise<void> {
		const text = this.texts.find((text) => lies(place, text));
		if (!text) return;
		const covered = this.#maskOf([text]);
		if (this.mask.covers(place)) this.mask.subtract(covered);
		else this.mask.add(covered);
	}

	#maskOf(texts: readonly FoundText[]): MaskPicture {
		const { width, height } = this.mask.canvas;
		const { canvas, context } = readableCanvas({ width, height });
		for (const { corners } of texts) {
			context.beginPath();
			for (const { x, y } of corners) context.lineTo(x * width, y * height);
			context.fill();
		}
		return readMask(canvas, { width, height });
	}
}

/** Whether a place is on the same side of all four edges. */
function lies(place: Place, { corners }: FoundText): boolean {
	return corners.every((from, at) => {
		const to = corners[(at + 1) % corners.length] ?? from;
		const across = (to.x - from.x) * (place.y - from.y);
		return across >= (to.y - from.y) * (place.x - from.x);
	});
}

export function middleOf({ corners }: FoundText): Place {
	const mean = (axis: "x" | "y") =>
		corners.reduce((sum, corner) => sum + corner[axis], 0) / corners.length;
	return { x: mean("x"), y: mean("y") };
}
