import { expect, test } from "vitest";
import { ModelWorker } from "../../src/native/modelEngine.ts";
import portrait from "./fixtures/astronaut.jpg?url";

const side = 320;

/** The person as a film shows them: each picture with other grain. */
async function grainy(seed: number): Promise<ImageBitmap> {
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	const canvas = new OffscreenCanvas(side, side);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0, side, side);
	const picture = context.getImageData(0, 0, side, side);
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
	context?.drawImage(picture, 0, 0);
	const { data = [] } = context?.getImageData(0, 0, side, side) ?? {};
	return Array.from(
		{ length: side * side },
		(_, at) => (data[at * 4 + 1] as number) - (data[at * 4] as number) > 127,
	);
}

test("puts a green wall behind people, whose edges stay where they are", async () => {
	const engine = new ModelWorker();
	const walls: boolean[][] = [];
	for (let seed = 1; seed <= 3; seed++)
		walls.push(wallOf(await engine.calls.beforeWall(await grainy(seed))));
	engine.end();
	const [first = [], , last = []] = walls;
	const isWall = (x: number, y: number) =>
		last[Math.round(y * side) * side + Math.round(x * side)];
	expect([isWall(0.7, 0.1), isWall(0.42, 0.15), isWall(0.4, 0.7)]).toEqual([
		...[true, false, false],
	]);
	const changed = last.filter((seen, at) => seen !== first[at]).length;
	expect(changed / last.length).toBeLessThan(0.005);
});

test("leaves no holes in the person on a photo", async () => {
	const engine = new ModelWorker();
	const wall = wallOf(await engine.calls.beforeWall(await grainy(1), true));
	engine.end();
	const badge = wall.filter((_, at) => {
		const [x, y] = [(at % side) / side, Math.floor(at / side) / side];
		return x > 0.54 && x < 0.62 && y > 0.67 && y < 0.73;
	});
	expect(badge).not.toContain(true);
});
