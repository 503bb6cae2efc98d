import type {
	FoundText,
	TextSource,
} from "../../../../../engine/models/letters/findTexts.ts";
import type { OnLoading } from "../../../../../engine/models/models.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { pictureStanding } from "../../../../ui/standing.ts";
import { turnsToUpright } from "../../timeline/canvas/clipStanding.ts";

/**
 * Finds the lines of text in pictures of a clip. Somebody who has turned it upright reads them
 * there, while few are found that lie on their sides.
 */
export function textsAsShown(clip: TimelineItem) {
	const turns = turnsToUpright(clip);
	return async (
		picture: ImageBitmap,
		onLoading?: OnLoading,
		source?: TextSource,
	): Promise<FoundText[]> => {
		const shown = pictureStanding(picture, { turns, isMirrored: false });
		const texts = await modelEngine.calls.findTexts(shown, onLoading, source);
		return texts.map((text) => turnedBack(text, turns));
	};
}

/** Where a text of a turned picture is in the picture as it was filmed. */
function turnedBack(
	{ corners, letters, ...text }: FoundText,
	turns: number,
): FoundText {
	const back = new DOMMatrix()
		.translate(0.5, 0.5)
		.rotate(-90 * turns)
		.translate(-0.5, -0.5);
	if (!letters) return { ...text, corners: corners.map(on(back)) };
	const { a, b, c, d, e, f } = back.multiply(new DOMMatrix(letters.place));
	return {
		...text,
		corners: corners.map(on(back)),
		letters: { ...letters, place: [a, b, c, d, e, f] },
	};
}

const on = (matrix: DOMMatrix) => (place: { x: number; y: number }) => {
	const { x, y } = matrix.transformPoint(place);
	return { x, y };
};
