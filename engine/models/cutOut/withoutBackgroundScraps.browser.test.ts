/*
 * Paints a subject with a wall-coloured gap down its middle and a badge of the same colour, then
 * checks that only the gap is taken out. The mask handed in covers gap and badge alike, so colour
 * can't tell them apart; what the answers say lies there differs. It draws on an OffscreenCanvas
 * and therefore needs a browser.
 */
import { expect, test } from "vitest";
import { placeAt } from "../../mask/parts/areas.ts";
import { withoutBackgroundScraps } from "./withoutBackgroundScraps.ts";

const size = { width: 200, height: 150 };

type Place = { x: number; y: number };
const isGap = ({ x, y }: Place) => Math.abs(x - 0.5) < 0.03 && y > 0.3;
const isBadge = ({ x, y }: Place) =>
	Math.abs(x - 0.32) < 0.04 && Math.abs(y - 0.6) < 0.06;
/**
 * The gap is part of this on purpose: it is the fault in the mask that has to be removed.
 */
const isSubject = ({ x, y }: Place) => x > 0.2 && x < 0.8 && y > 0.3;
const isWall = (place: Place) => !isSubject(place) || isGap(place);

const maskOf = (isThere: (place: Place) => boolean) => ({
	...size,
	shares: Float32Array.from({ length: size.width * size.height }, (_, at) =>
		Number(isThere(placeAt(at, size))),
	),
});

test.each([
	["goes on behind them", false],
	["is closed in between them", true],
])(
	"takes out the wall that %s, and leaves a badge of its colour",
	async (_, isClosed) => {
		const canvas = new OffscreenCanvas(size.width, size.height);
		const context = canvas.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		const subject = maskOf(isSubject);
		for (const at of subject.shares.keys()) {
			const place = placeAt(at, size);
			context.fillStyle = isWall(place) || isBadge(place) ? "#46c" : "#a42";
			context.fillRect(at % size.width, Math.floor(at / size.width), 1, 1);
		}
		const ask = async (place: Place) => {
			const isPerson = (place: Place) => isSubject(place) && !isGap(place);
			// An open gap is answered with the whole wall, which reaches far outside the subject;
			// a closed one with the gap alone. The badge is answered with the person around it.
			const isMeant = !isGap(place) ? isPerson : isClosed ? isGap : isWall;
			return [{ mask: maskOf(isMeant), score: 1 }];
		};
		// Two people meet at x = 0.5, in the middle of the gap, and each mask takes in its half of
		// it, so the known things wrongly claim the wall between them.
		const people = [
			(place: Place) => isSubject(place) && place.x < 0.5,
			(place: Place) => isSubject(place) && place.x >= 0.5,
		].map((is) => ({ ...maskOf(is), verdict: 1, isClear: true }));

		const left = await withoutBackgroundScraps(
			canvas,
			subject,
			size,
			isClosed ? people : [],
			ask,
		);
		const shareOf = (isThere: (place: Place) => boolean) => {
			const own = left.filter((_, at) => isThere(placeAt(at, size)));
			return own.reduce((sum, share) => sum + share, 0) / own.length;
		};
		expect(shareOf(isGap)).toBeLessThan(0.1);
		// The badge is included here, and the mean has to be exactly 1, so even a slight loss
		// there fails.
		expect(shareOf((place) => isSubject(place) && !isGap(place))).toBe(1);
	},
);
