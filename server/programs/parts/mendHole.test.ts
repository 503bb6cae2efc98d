/*
 * Draws a grey face before a dark wall, marks wavy cracks across it as the hole and has mendHole
 * fill them. Only few crack pixels may then be more than 40 levels away from the light drawn
 * there.
 */
import { expect, test } from "vitest";
import { mendHole } from "./mendHole.ts";

/**
 * Less than the 512 of a piece, so mendHole does all of it at once.
 */
const [width, height] = [500, 500];

/** A mouth in a face before a dark wall. */
function lightAt(x: number, y: number): number {
	if (Math.hypot((x - 250) / 4, y - 330) < 10) return 90;
	const isFace = Math.hypot(x - 250, (y - 250) * 0.8) < 160;
	return isFace ? 200 - Math.abs(x - 170) / 2 : 40;
}

const isCrack = (x: number, y: number) =>
	Math.abs(y - 140 - x / 2 - 6 * Math.sin(x / 30)) < 5 ||
	Math.abs(x - 260 + y / 4 - 8 * Math.sin(y / 25)) < 5 ||
	[60, 150, 240, 330, 420].some(
		(from, at) => Math.abs(x - from + y / 5 - 8 * Math.sin(y / 25 + at)) < 5,
	);

test("a print full of cracks gets back what lies right beside each, and no pieces of mouths or walls", () => {
	const data = new Uint8ClampedArray(width * height * 4).fill(255);
	const hole = new Uint8Array(width * height);
	let dice = 1;
	for (let at = 0; at < hole.length; at++) {
		const [x, y] = [at % width, Math.floor(at / width)];
		// The fixed start gives the same grain in each run, between -4 and 4 levels.
		dice = (dice * 16807) % 2147483647;
		const grain = (dice / 2147483647 - 0.5) * 8;
		data.fill(lightAt(x, y) + grain, at * 4, at * 4 + 3);
		hole[at] = Number(isCrack(x, y));
	}
	// Listed before mending, because mendHole sets the hole to 0.
	const cracks = [...hole.keys()].filter((at) => hole[at]);
	mendHole({ width, height, data }, hole);
	const wrong = cracks.filter((at) => {
		const was = lightAt(at % width, Math.floor(at / width));
		return Math.abs((data[at * 4] as number) - was) > 40;
	});
	expect(wrong.length / cracks.length).toBeLessThan(0.007);
});
