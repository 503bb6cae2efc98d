import {
	drawMask,
	type MaskPicture,
	readMask,
} from "../../../engine/mask/maskPicture.ts";
import { readableCanvas } from "../../../engine/media/readableCanvas.ts";
import type { FoundText } from "../../../engine/models/letters/findTexts.ts";
import {
	isInside,
	middleOf as middleOfBox,
} from "../../../engine/models/letters/textLines.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import type { Mask, Place } from "./mask.ts";

/**
 * Selects the letters of lines of text: all at first, then each line by a tap, which also lets it
 * stay. Where letters can't be told from what is behind them, that would go, too: the user paints.
 */
export class TappedTexts {
	constructor(
		private readonly mask: Mask,
		private readonly texts: readonly FoundText[],
		private readonly isGone: (text: FoundText) => boolean = () => false,
	) {}

	selectAll(): void {
		const clear = this.texts.filter(({ letters }) => letters);
		if (clear.length) this.mask.offer(this.#maskOf(clear));
	}

	/** The same as a step of the user's, who hears of it when there is nothing to select. */
	addAll(): void {
		const left = this.texts.filter((text) => !this.isGone(text));
		if (!left.length) throw new UserMessageError(appStrings.noTextFound);
		const clear = left.filter(({ letters }) => letters);
		if (!clear.length) throw new UserMessageError(appStrings.unclearLetters);
		this.mask.add(this.#maskOf(clear));
	}

	async tap(place: Place): Promise<undefined> {
		const text = this.texts.find((text) => isInside(place, text));
		if (!text) throw new UserMessageError(appStrings.noTextFound);
		if (!text.letters) throw new UserMessageError(appStrings.unclearLetters);
		const covered = this.#maskOf([text]);
		if (this.mask.covers(middleOf(text))) this.mask.subtract(covered);
		else this.mask.add(covered);
	}

	#maskOf(texts: readonly FoundText[]): MaskPicture {
		const { width, height } = this.mask.canvas;
		const { canvas, context } = readableCanvas({ width, height });
		for (const { letters } of texts) {
			if (!letters) continue;
			context.setTransform(new DOMMatrix([width, 0, 0, height, 0, 0]));
			context.transform(...letters.place);
			context.drawImage(drawMask(letters.mask), 0, 0);
			context.resetTransform();
		}
		const { alpha } = readMask(canvas, { width, height });
		// Soft edges would leave a trace when a text is taken out again.
		return { width, height, alpha: alpha.map((value) => (value ? 255 : 0)) };
	}
}

/** A place near the middle of a text that its mask covers. */
export function middleOf({ corners, letters }: FoundText): Place {
	if (letters) return widestPlace(letters);
	return middleOfBox(corners);
}

/** The middle of what is covered longest, half way down the line. */
function widestPlace({
	mask: { width, height, alpha },
	place,
}: NonNullable<FoundText["letters"]>): Place {
	const y = Math.floor(height / 2);
	let [middle, longest] = [width / 2, 0];
	for (let x = 0, length = 0; x < width; x++) {
		length = alpha[y * width + x] ? length + 1 : 0;
		if (length <= longest) continue;
		longest = length;
		middle = x + 1 - length / 2;
	}
	const { x, y: down } = new DOMMatrix(place).transformPoint({
		x: middle,
		y: y + 0.5,
	});
	return { x, y: down };
}
