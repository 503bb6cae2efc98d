import { expect, test } from "vitest";
import { startVersionMaker } from "../../src/native/versionMaker.ts";

const inColour = (colour: readonly number[]) =>
	`vec4 effect(vec2 uv) { return vec4(${colour.map((part) => part.toFixed(1))}, 1.0) * step(0.5, getVideoColor(uv).g); }`;

/** Green on the left, black on the right. */
function picture(width: number, height: number): Promise<ImageBitmap> {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillRect(0, 0, width, height);
	context.fillStyle = "lime";
	context.fillRect(0, 0, width / 2, height);
	return createImageBitmap(canvas);
}

function coloursOf(picture: ImageBitmap): number[][] {
	const { width, height } = picture;
	const context = new OffscreenCanvas(width, height).getContext(
		"2d",
	) as OffscreenCanvasRenderingContext2D;
	context.drawImage(picture, 0, 0);
	return [0.2, 0.8].map((share) =>
		[...context.getImageData(share * width, height / 2, 1, 1).data]
			.slice(0, 3)
			.map((part) => Math.round(part / 255)),
	);
}

test("pictures of any size are drawn in whichever style is asked for, also one after the other", async () => {
	const maker = startVersionMaker();
	const { calls } = maker;
	for (const [width, height] of [
		[101, 67],
		[64, 99],
	] as const)
		for (const colour of [
			[1, 0, 0],
			[0, 0, 1],
		] as const) {
			const shader = inColour(colour);
			const source = await picture(width, height);
			for (const drawn of [
				await calls.restylePicture(await picture(width, height), shader),
				await calls.restylePlaying(source, shader, 1),
			]) {
				expect([drawn.width, drawn.height]).toEqual([width, height]);
				expect(coloursOf(drawn)).toEqual([colour, [0, 0, 0]]);
			}
		}
	maker.end();
});

test("what is shown turned is drawn as it is seen there, and lies as before", async () => {
	const maker = startVersionMaker();
	// Red above, and below what there is.
	const above =
		"vec4 effect(vec2 uv) { return uv.y > 0.5 ? vec4(1.0, 0.0, 0.0, 1.0) : getVideoColor(uv); }";
	// Turned clockwise by a quarter, its left side is above.
	const drawn = await maker.calls.restylePicture(
		await picture(100, 60),
		above,
		1,
	);
	expect([drawn.width, drawn.height]).toEqual([100, 60]);
	expect(coloursOf(drawn)).toEqual([
		[1, 0, 0],
		[0, 0, 0],
	]);
	maker.end();
});
