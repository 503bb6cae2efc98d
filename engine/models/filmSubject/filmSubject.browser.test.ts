/*
 * Runs whole films through the engine and checks the pixels that come back, once for the green
 * wall and once for what is drawn around people. The pictures are made from one portrait, either
 * with changing grain or cut out and moved across a grey wall. Each film has an engine of its own,
 * gets its pictures one by one in order, and ends the engine before the results are compared.
 */
import "../../../test/twoCores.ts";
import { expect, test } from "vitest";
import { ModelWorker } from "../../../src/native/modelEngine.ts";
import portrait from "../fixtures/astronaut.jpg?url";

const side = 320;

/** The person as a film shows them: each picture with other grain. */
async function grainy(seed: number): Promise<ImageBitmap> {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const canvas = new OffscreenCanvas(side, side);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0, side, side);
	const picture = context.getImageData(0, 0, side, side);
	// The grain follows from position and seed alone, so every run of the test sees the same
	// pictures. It adds at most 8 up or down, the clamped array keeps the sum within 0 to 255, and
	// alpha is left out.
	for (let at = 0; at < picture.data.length; at++)
		if (at % 4 < 3)
			picture.data[at] =
				(picture.data[at] as number) + 8 * Math.sin(at * 12.9898 + seed * 78);
	context.putImageData(picture, 0, 0);
	return createImageBitmap(canvas);
}

/** Where the green wall is seen. */
function wallOf(picture: ImageBitmap): boolean[] {
	const context = new OffscreenCanvas(side, side).getContext("2d");
	// Whatever its shape, the picture is squeezed into the square, so callers have to scale their
	// coordinates. Pure #0f0 has 255 more green than red and grey has 0, so the limit of 127 lies
	// about halfway.
	context?.drawImage(picture, 0, 0, side, side);
	const { data = [] } = context?.getImageData(0, 0, side, side) ?? {};
	return Array.from(
		{ length: side * side },
		(_, at) => (data[at * 4 + 1] as number) - (data[at * 4] as number) > 127,
	);
}

/** What of the person's badge is taken for the wall. */
const holesIn = (wall: readonly boolean[]) =>
	wall.filter((isWall, at) => {
		// Each hole adds one `true` to the result, so an empty list means that no wall shows
		// within this box.
		const [x, y] = [(at % side) / side, Math.floor(at / side) / side];
		return isWall && x > 0.54 && x < 0.62 && y > 0.67 && y < 0.73;
	});

test("puts a green wall behind people, who have no holes, and whose edges stay where they are", async () => {
	const engine = new ModelWorker();
	const walls: boolean[][] = [];
	// Each picture is awaited before the next is sent, as a film is followed from picture to
	// picture.
	for (let seed = 1; seed <= 3; seed++)
		walls.push(wallOf(await engine.calls.beforeWall(await grainy(seed))));
	const ofPhoto = wallOf(await engine.calls.beforeWall(await grainy(1), true));
	engine.end();
	const [first = [], , last = []] = walls;
	const isWall = (x: number, y: number) =>
		last[Math.round(y * side) * side + Math.round(x * side)];
	expect([isWall(0.7, 0.1), isWall(0.42, 0.15), isWall(0.4, 0.7)]).toEqual([
		...[true, false, false],
	]);
	// Only the grain differs between the first and the last picture. Of 320 * 320 = 102400 places,
	// fewer than 512 may change sides.
	const changed = last.filter((seen, at) => seen !== first[at]).length;
	expect(changed / last.length).toBeLessThan(0.005);
	expect({ film: holesIn(first), photo: holesIn(ofPhoto) }).toEqual({
		film: [],
		photo: [],
	});
});

/** Somebody who walks to the right before a grey wall; `step` counts the pictures. */
async function walker(step: number): Promise<ImageBitmap> {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const context = new OffscreenCanvas(640, 320).getContext(
		"2d",
	) as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#8a8a8a";
	context.fillRect(0, 0, 640, 320);
	// Head and shoulders; the rest of the photo is furniture.
	context.beginPath();
	// The shoulders begin 40 to the right of this and are 200 wide: 80 to 280 at step 0, 224 to
	// 424 at step 6, 368 to 568 at step 12.
	const x = 40 + 24 * step;
	// An angle of 7 is more than a full turn, so the ellipse is closed.
	context.ellipse(x + 140, 78, 48, 62, 0, 0, 7);
	context.rect(x + 40, 150, 200, 170);
	context.clip();
	context.drawImage(photo, x, 0, 320, 320);
	return context.canvas.transferToImageBitmap();
}

test("keeps somebody who comes in between two closer looks", async () => {
	const engine = new ModelWorker();
	(await engine.calls.beforeWall(await walker(0))).close();
	const both = new OffscreenCanvas(640, 320).getContext(
		"2d",
	) as OffscreenCanvasRenderingContext2D;
	both.drawImage(await walker(0), 0, 0);
	// Only the right half is copied, where the person of step 12 fits completely, so the one on
	// the left isn't painted over.
	both.drawImage(await walker(12), 320, 0, 320, 320, 320, 0, 320, 320);
	const wall = wallOf(
		await engine.calls.beforeWall(both.canvas.transferToImageBitmap()),
	);
	engine.end();
	// `wallOf` has halved the 640 columns but kept the 320 rows, so x = 468 is looked up at 234
	// while y stays.
	const isWall = (x: number, y: number) => wall[y * side + Math.round(x / 2)];
	// The chests of both, and the wall between them.
	expect([isWall(180, 230), isWall(468, 230), isWall(310, 60)]).toEqual([
		...[false, false, true],
	]);
});

test("draws a line around people, or the way they came, and leaves them as they are", async () => {
	const drawn = async (around: "outline" | "trail") => {
		const engine = new ModelWorker();
		let picture = await engine.calls.drawAround(await walker(0), around, 0);
		// Only the picture of the last step is kept; the earlier ones are drawn so that there is a
		// way to leave behind.
		for (let step = 1; step <= 6; step++)
			picture = await engine.calls.drawAround(
				await walker(step),
				around,
				step * 0.1,
			);
		engine.end();
		const context = new OffscreenCanvas(640, 320).getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		context.drawImage(picture, 0, 0);
		return context.getImageData(0, 0, 640, 320).data;
	};
	const plain = new OffscreenCanvas(640, 320).getContext(
		"2d",
	) as OffscreenCanvasRenderingContext2D;
	plain.drawImage(await walker(6), 0, 0);
	const before = plain.getImageData(0, 0, 640, 320).data;
	/** How much has changed in a part of the picture, and how colourful that is now. */
	const changeIn = (after: Uint8ClampedArray, from: number, to: number) => {
		// Divided by the 280 rows here and by the columns at the end, both become averages per
		// pixel. Grey counts as no colour at all.
		let [change, color] = [0, 0];
		for (let y = 20; y < 300; y++)
			for (let x = from; x < to; x++) {
				const at = 4 * (y * 640 + x);
				const [red = 0, green = 0, blue = 0] = after.subarray(at, at + 3);
				change += Math.abs(green - (before[at + 1] as number)) / 280;
				color +=
					(Math.max(red, green, blue) - Math.min(red, green, blue)) / 280;
			}
		return { change: change / (to - from), color: color / (to - from) };
	};
	const outline = await drawn("outline");
	const trail = await drawn("trail");
	for (const picture of [outline, trail]) {
		// Columns 310 to 340 lie within the person at step 6, and nobody ever gets as far as 600,
		// so both must stay nearly as they were.
		expect(changeIn(picture, 310, 340).change).toBeLessThan(8);
		expect(changeIn(picture, 600, 640).change).toBeLessThan(2);
	}
	// At step 6 the person begins at 224, so these columns show only wall that was walked past.
	// The trail has to colour it, while the outline must not linger there.
	const [lined, trailed] = [outline, trail].map((picture) =>
		changeIn(picture, 120, 215),
	);
	expect(lined?.color).toBeLessThan(6);
	expect(trailed?.color).toBeGreaterThan(20);
	let white = 0;
	// The wall has a green of 138, so a white line on it counts. Places that were bright before
	// are left out, as they prove nothing.
	for (let at = 0; at < outline.length; at += 4)
		if ((outline[at + 1] as number) > 235 && (before[at + 1] as number) < 180)
			white++;
	expect(white).toBeGreaterThan(1500);
});
