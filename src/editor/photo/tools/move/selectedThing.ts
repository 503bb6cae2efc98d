import { readMask } from "../../../../../engine/mask/maskPicture.ts";
import { sizeWithin } from "../../../../../engine/render/placement.ts";
import type { Mask } from "../../../mask/mask.ts";

/** Skies, floors and tables reach along so much of the photo's edge, which things hardly do. */
const leastEdge = 0.4;

interface SelectedThing {
	/** The middle of all that is selected, in fractions of the photo. */
	middle: { x: number; y: number };
	/** It is no thing but what lies behind them all. */
	isBackground: boolean;
}

export function selectedThing({ canvas }: Mask): SelectedThing {
	const { width, height, alpha } = readMask(canvas, sizeWithin(canvas, 256));
	let [left, right, top, bottom, edge] = [width, 0, height, 0, 0];
	for (const [at, covered] of alpha.entries()) {
		if (covered < 128) continue;
		const [x, y] = [at % width, Math.floor(at / width)];
		left = Math.min(left, x);
		right = Math.max(right, x + 1);
		top = Math.min(top, y);
		bottom = Math.max(bottom, y + 1);
		if (!x || !y || x === width - 1 || y === height - 1) edge++;
	}
	return {
		middle: { x: (left + right) / 2 / width, y: (top + bottom) / 2 / height },
		isBackground: edge > leastEdge * 2 * (width + height),
	};
}
