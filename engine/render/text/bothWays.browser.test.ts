/*
 * Compares mixed-direction words placed piece by piece with the same words drawn by the browser in
 * one call. Both pictures are reduced to ink per column, so the comparison is about horizontal
 * places. A second test checks the writing levels directly, across two lines.
 */
import { expect, test } from "vitest";
import { placeLetters } from "./placeLetters.ts";
import { writingLevels } from "./writingLevels.ts";

test.each([
	"هذا iPhone جديد",
	"قال Hello, world ثم ذهب",
	"אני גר ב New York, ליד הים",
	"We say שלום לכם and go",
	"في 2024 سافرنا إلى New York 5 مرات",
	'أغنية "Let it be" رائعة',
	"Hello שלום (עולם) world!",
	"We say שלום 👋 לכם 👨‍👩‍👧!",
	"أهلا (50%) أهلا!",
])(
	"words that run both ways, “%s”, stand where the browser has them",
	(text) => {
		const context = new OffscreenCanvas(900, 80).getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		const isRightToLeft = !/^[A-Z]/.test(text);
		const draw = (paint: () => void) => {
			context.clearRect(0, 0, 900, 80);
			context.font = "40px sans-serif";
			context.textAlign = "center";
			context.direction = isRightToLeft ? "rtl" : "ltr";
			paint();
			const { data } = context.getImageData(0, 0, 900, 80);
			const columns = Array.from({ length: 900 }, (_, x) =>
				Array.from(
					{ length: 80 },
					(_, y) => data[(y * 900 + x) * 4 + 3] as number,
				).reduce((a, b) => a + b),
			);
			return columns;
		};
		const whole = draw(() => context.fillText(text, 450, 50));
		// Relies on the 40px font that the drawing above has left set on the context.
		const width = context.measureText(text).width;
		const line = {
			text,
			y: 50,
			size: 40,
			paragraph: 0,
			width,
			up: 30,
			down: 10,
		};
		const pieces = draw(() => {
			const letters = placeLetters(
				line,
				{
					left: 450 - width / 2,
					spacing: 0,
					levels: writingLevels([text])[0] as number[],
					before: { letter: 0, word: 0, line: 0 },
				},
				(part) => context.measureText(part).width,
			);
			// A text returned in one piece would match the browser without testing any placement.
			expect(letters.length).toBeGreaterThan(2);
			for (const letter of letters) {
				context.direction = letter.isRightToLeft ? "rtl" : "ltr";
				context.fillText(letter.text, letter.x, 50);
			}
		});
		// Rounding moves letters by less than a pixel.
		const apart = whole.reduce(
			(sum, ink, x) => sum + Math.abs(ink - (pieces[x] as number)),
			0,
		);
		// Misplaced ink counts twice, where it is missing and where it is extra, so wholly
		// separate pictures would give 2.
		expect(apart / whole.reduce((a, b) => a + b)).toBeLessThan(0.25);
	},
);

test("signs of a second line belong to the words of the first one", () => {
	const [, second] = writingLevels(["Hello שלום", "(עולם) world"]);
	// Odd levels run right to left: six for the word with its brackets, then six zeros for the
	// blank and "world", because "Hello" set the direction.
	expect(second?.join("")).toBe("111111000000");
});
