/*
 * Moves a ball across a still ground, finds the movement between both pictures, and carries the
 * ball's old mask along with it. The result is compared with a mask made directly at the new
 * place.
 */
import { expect, test } from "vitest";
import type { Colors } from "../../mask/colors.ts";
import { movedAlong, movementTo } from "./movement.ts";

const size = { width: 96, height: 54 };
const maskSize = { width: 320, height: 320 };

/** A patterned ground, and a ball with a pattern of its own. */
function pictureWith(ballX: number, ballY: number): Colors {
	// The ball's pattern is tied to its centre and the ground's to the picture, so only the ball
	// moves. The three shades shift the pattern for each colour.
	const paint = (shade: number) =>
		Float32Array.from({ length: size.width * size.height }, (_, at) => {
			const [x, y] = [at % size.width, Math.floor(at / size.width)];
			const [right, down] = [x - ballX, y - ballY];
			return Math.hypot(right, down) < 9
				? 0.7 + 0.2 * Math.sin(right * 0.9 + down * 0.5 + shade)
				: 0.3 + 0.15 * Math.sin(x * 0.7 + shade) * Math.cos(y * 0.6);
		});
	return { ...size, red: paint(0), green: paint(1), blue: paint(2) };
}

// Twelve pixels, halved three times, are 1.5 in the smallest size, within the 2 that are searched
// there.
test.each([
	[0, 0],
	[7, -4],
	[-12, 5],
])("carries a mask along with what has moved by %i and %i", (right, down) => {
	const [x, y] = [48, 27];
	const isBall = (at: number, ballX: number, ballY: number) => {
		const column = ((at % maskSize.width) + 0.5) / maskSize.width;
		const row = (Math.floor(at / maskSize.width) + 0.5) / maskSize.height;
		return (
			Math.hypot(column * size.width - ballX, row * size.height - ballY) < 8
		);
	};
	const shares = Float32Array.from(
		{ length: maskSize.width * maskSize.height },
		(_, at) => Number(isBall(at, x, y)),
	);
	// The new picture comes first because ways lead from its places back to the old one: for 7 and
	// -4, about -7 and 4 within the ball.
	const ways = movementTo(pictureWith(x + right, y + down), pictureWith(x, y));
	const now = movedAlong(ways, { ...maskSize, shares }).shares;
	let [wrong, all] = [0, 0];
	for (const [at, share] of now.entries()) {
		const isThere = isBall(at, x + right, y + down);
		if (isThere) all++;
		if (isThere !== share > 0.5) wrong++;
	}
	// The ball covers roughly 4000 places of the mask, so about 800 may be wrong, counting those
	// outside it too.
	expect(wrong / all).toBeLessThan(0.2);
});
