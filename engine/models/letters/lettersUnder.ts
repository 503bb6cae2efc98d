import {
	drawMask,
	type MaskPicture,
	readMask,
} from "../../mask/maskPicture.ts";
import { boundsOf } from "../../mask/parts/boundsOf.ts";
import { numberedParts } from "../../mask/parts/partsOf.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Models } from "../models.ts";
import { type FoundText, findTexts } from "./findTexts.ts";

/** Letters are looked for with so much around them, by the longer side of what was painted over. */
const roomShare = 0.15;
/** A letter of which more than this share was painted over shall go as a whole. */
const leastPainted = 0.3;

export interface LettersUnder {
	mask: MaskPicture;
	/** Where letters can't be told from what is behind them, that is covered, too. */
	areClear: boolean;
}

/**
 * The letters that somebody has painted over or circled, without the sign or the cloth that they
 * stand on. Nothing where no text is.
 */
export async function lettersUnder(
	picture: ImageBitmap,
	painted: MaskPicture,
	models: Models,
): Promise<LettersUnder | undefined> {
	const { width, height, alpha } = painted;
	const shares = Float32Array.from(alpha, (share) => share / 255);
	const bounds = boundsOf({ width, height, shares });
	if (!bounds) return undefined;
	const more = roomShare * Math.max(bounds.width, bounds.height);
	const left = Math.max(0, bounds.left - more);
	const top = Math.max(0, bounds.top - more);
	const right = Math.min(width, bounds.left + bounds.width + more);
	const bottom = Math.min(height, bounds.top + bounds.height + more);
	const [across, down] = [picture.width / width, picture.height / height];
	const part = await createImageBitmap(
		picture,
		left * across,
		top * down,
		(right - left) * across,
		(bottom - top) * down,
	);
	const texts = await findTexts(part, models, undefined, "photo");
	part.close();
	const place = new DOMMatrix([right - left, 0, 0, bottom - top, left, top]);
	const letters = whole(drawn(texts, place, painted), painted);
	const unclear = texts.filter(({ letters }) => !letters);
	const behind = drawn(unclear, place, painted, true);
	let areClear = true;
	for (const [at, share] of behind.entries()) {
		if (!share || (alpha[at] as number) < 128) continue;
		letters[at] = 255;
		areClear = false;
	}
	if (!letters.some(Boolean)) return undefined;
	return { mask: { width, height, alpha: letters }, areClear };
}

/** The letters of texts, or their lines, as a mask. */
function drawn(
	texts: readonly FoundText[],
	place: DOMMatrix,
	size: MaskPicture,
	areLines = false,
): Uint8Array<ArrayBuffer> {
	const { canvas, context } = readableCanvas(size);
	for (const { letters, corners } of texts) {
		context.setTransform(place);
		if (areLines) {
			context.beginPath();
			for (const { x, y } of corners) context.lineTo(x, y);
			context.fill();
		} else if (letters) {
			context.transform(...letters.place);
			context.drawImage(drawMask(letters.mask), 0, 0);
		}
	}
	// Soft edges would leave a trace of the letters.
	return readMask(canvas, size).alpha.map((share) => (share ? 255 : 0));
}

/** Those letters that were meant, also where the brush has missed a part of them. */
function whole(
	letters: Uint8Array<ArrayBuffer>,
	{ width, alpha }: MaskPicture,
): Uint8Array<ArrayBuffer> {
	const { partAt, sizes } = numberedParts(width, Array.from(letters, Boolean));
	const covered = sizes.map(() => 0);
	for (const [at, piece] of partAt.entries())
		if (piece >= 0 && (alpha[at] as number) > 127) (covered[piece] as number)++;
	return letters.map((share, at) => {
		const piece = partAt[at] as number;
		const isMeant = (covered[piece] ?? 0) > leastPainted * (sizes[piece] ?? 0);
		return isMeant ? share : 0;
	});
}
