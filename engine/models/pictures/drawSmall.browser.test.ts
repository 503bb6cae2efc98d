/*
 * The same four coloured quarters are drawn small from two kinds of frame, once for each turn and
 * flip. I420 frames take the path that reads the planes itself, RGBA frames the one through the
 * canvas, so the browser's own drawing is the measure for the other.
 */
import { expect, test } from "vitest";
import { drawSmall } from "./drawSmall.ts";

/** Red, green, blue and white, a quarter each, as decoders give them. */
function quarters(format: "I420" | "RGBA"): VideoFrame {
	const [width, height] = [64, 32];
	const isLeft = (at: number, of: number) => at % of < of / 2;
	const isTop = (at: number, of: number, rows: number) => at / of < rows / 2;
	// Quarters count from 0 at the top left, then top right, bottom left and bottom right.
	const quarterOf = (at: number, w: number, h: number) =>
		(isTop(at, w, h) ? 0 : 2) + (isLeft(at, w) ? 0 : 1);
	const init = { codedWidth: width, codedHeight: height, timestamp: 0 };
	if (format === "RGBA") {
		// The lowest byte comes first in memory and is red, so 0xff0000ff is opaque red.
		const colors = [0xff0000ff, 0xff00ff00, 0xffff0000, 0xffffffff];
		const data = Uint32Array.from(
			{ length: width * height },
			(_, at) => colors[quarterOf(at, width, height)] as number,
		);
		return new VideoFrame(data, { ...init, format });
	}
	// Brightness, blue and red, by quarter: 63, 102 and 240 come out as about 255, 0 and 0.
	const planes = [
		[63, 173, 32, 235],
		[102, 42, 240, 128],
		[240, 26, 118, 128],
	].flatMap((values, plane) => {
		// Both colour planes have half the width and height, here 32 by 16.
		const [w, h] = plane ? [width / 2, height / 2] : [width, height];
		return Array.from(
			{ length: w * h },
			(_, at) => values[quarterOf(at, w, h)] as number,
		);
	});
	return new VideoFrame(Uint8Array.from(planes), { ...init, format });
}

const turns = [0, 90, 180, 270] as const;
test.each(
	turns.flatMap((turn) => [[turn, false] as const, [turn, true] as const]),
)(
	"a picture turned by %i, flipped: %s, stands as browsers show it",
	async (rotation, flipped) => {
		const looks = [];
		for (const format of ["I420", "RGBA"] as const) {
			const image = quarters(format);
			const [width, height] = rotation % 180 ? [32, 64] : [64, 32];
			const canvas = await drawSmall(
				{ image, rotation, flipped, width, height, timeSec: 0, close() {} },
				32,
			);
			image.close();
			const context = canvas.getContext(
				"2d",
			) as OffscreenCanvasRenderingContext2D;
			// Shades differ a little between the paths, so each channel only counts as bright or
			// dark.
			const corner = (x: number, y: number) =>
				[
					...context.getImageData(
						x * (canvas.width - 1),
						y * (canvas.height - 1),
						1,
						1,
					).data,
				]
					.map((value) => (value > 127 ? 1 : 0))
					.join("");
			looks.push([
				canvas.width,
				corner(0, 0),
				corner(1, 0),
				corner(0, 1),
				corner(1, 1),
			]);
		}
		expect(looks[0]).toEqual(looks[1]);
	},
);
