import { boxBlur } from "../../mask/boxBlur.ts";
import {
	drawMask,
	type MaskPicture,
	readMask,
} from "../../mask/maskPicture.ts";
import { partsOf } from "../../mask/parts/partsOf.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { sizeWithin } from "../../render/placement.ts";
import { type People, partOnHeads } from "../people/bystanders.ts";

/** So finely a mask is taken apart. */
const longestSide = 512;
/** What lies nearer to each other, by the picture's longer side, goes as one. */
const apartShare = 0.02;
/** More would take long, and lie close to each other anyway. */
const mostPieces = 12;

/** A part of a mask that is filled by itself, from its own surroundings. */
export interface Piece {
	mask: OffscreenCanvas;
	/** Who must not be copied into it. */
	people: People | undefined;
}

/** Takes a mask apart: what lies on a wall and what lies on a face have nothing in common. */
export function piecesApart(
	mask: OffscreenCanvas,
	people: People | undefined,
): Piece[] {
	return masksApart(mask).flatMap((mask) => {
		const onHeads = people && partOnHeads(people, mask);
		if (!onHeads) return [{ mask, people }];
		const isOnHead = drawMask(onHeads);
		const theirs = { faces: [], beside: people.beside };
		return [
			{ mask: cut(mask, "destination-out", isOnHead), people },
			{ mask: cut(mask, "destination-in", isOnHead), people: theirs },
		];
	});
}

function masksApart(mask: OffscreenCanvas): OffscreenCanvas[] {
	const size = sizeWithin(mask, longestSide);
	const covers = Float32Array.from(readMask(mask, size).alpha, (share) =>
		Number(share > 0),
	);
	const { width, height } = size;
	for (let reach = (apartShare / 2) * longestSide; ; reach *= 2) {
		const radius = Math.ceil(reach);
		const shares = boxBlur(covers, width, height, radius);
		const parts = partsOf({ width, height, shares }, 1e-5);
		if (parts.length < 2) return [mask];
		if (parts.length > mostPieces) continue;
		return parts.map(({ places }) => {
			const part: MaskPicture = {
				...size,
				alpha: new Uint8Array(covers.length),
			};
			for (const at of places) part.alpha[at] = 255;
			return cut(mask, "destination-in", drawMask(part));
		});
	}
}

function cut(
	mask: OffscreenCanvas,
	how: "destination-in" | "destination-out",
	part: OffscreenCanvas,
): OffscreenCanvas {
	const { canvas, context } = readableCanvas(mask);
	context.drawImage(mask, 0, 0);
	context.globalCompositeOperation = how;
	context.drawImage(part, 0, 0, mask.width, mask.height);
	return canvas;
}
