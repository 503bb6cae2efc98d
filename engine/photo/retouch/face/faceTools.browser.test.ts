/*
 * Runs the face tools in a browser on one portrait and judges them by the pixels they leave. The
 * mesh of the face is found once and shared, with the photo, by the tests. Most of them go through
 * `seen`, which retouches a copy and draws the face into a square of fixed size; others paint
 * their own canvas first, to hide an eye or to take away all contrast. Thresholds are set against
 * an unchanged picture instead of stored images.
 */
import { beforeAll, expect, test } from "vitest";
import { modelEngine } from "../../../../src/native/modelEngine.ts";
import portrait from "../../../models/fixtures/astronaut.jpg?url";
import { labAt } from "../labColors.ts";
import { type Retouch, retouch } from "../retouch.ts";
import type { FaceMesh } from "./mesh/faceFrame.ts";

let photo: ImageBitmap;
let mesh: FaceMesh;

beforeAll(async () => {
	const file = await (await fetch(portrait)).blob();
	photo = await createImageBitmap(file);
	// The model gets a bitmap of its own, so `photo` stays usable whatever becomes of that one.
	const [face] = await modelEngine.calls.findFaces(
		await createImageBitmap(file),
	);
	mesh = face?.points ?? [];
});

/**
 * Pixels along each side of the square that `seen` returns. It is also the length of a row, so a
 * pixel's index is y * side + x.
 */
const side = 256;

/** The face after a change, at one size for all. */
async function seen(change: Retouch | undefined, scale = 1) {
	const size = {
		resizeWidth: photo.width * scale,
		resizeHeight: photo.height * scale,
	};
	const before = await createImageBitmap(photo, size);
	// The last argument rejects, so a face tool that asks for a file makes the test fail.
	const after = await retouch(before, change ? [change] : [], () =>
		Promise.reject(new Error("Faces need no files")),
	);
	const canvas = new OffscreenCanvas(side, side);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	const { left, top, length } = place();
	// A face square of 200 photo pixels is 600 wide at scale 3; both factors bring it back to 256,
	// so results of different scales can be compared pixel by pixel.
	context.scale(side / length / scale, side / length / scale);
	context.drawImage(after, -left * scale, -top * scale);
	return context.getImageData(0, 0, side, side).data;
}

/** The square around the face, in pixels of the photo. */
function place() {
	const xs = mesh.map(({ x }) => x * photo.width);
	const ys = mesh.map(({ y }) => y * photo.height);
	// The factor leaves a margin: a mesh 100 pixels high gives a square of 140, with 20 above and
	// 20 below.
	const length = (Math.max(...ys) - Math.min(...ys)) * 1.4;
	const middle = (all: number[]) => (Math.min(...all) + Math.max(...all)) / 2;
	return {
		left: middle(xs) - length / 2,
		top: middle(ys) - length / 2,
		length,
	};
}

/** The colour around some points of the mesh (see `labOf`). */
function colorAt(pixels: Uint8ClampedArray, points: readonly number[]) {
	const { left, top, length } = place();
	// Averages the points, so one that is listed twice pulls twice as hard. A point that the mesh
	// lacks counts as 0.
	const at = (axis: "x" | "y") =>
		points.reduce((sum, point) => sum + (mesh[point]?.[axis] ?? 0), 0) /
		points.length;
	const x = Math.round(((at("x") * photo.width - left) / length) * side);
	const y = Math.round(((at("y") * photo.height - top) / length) * side);
	return labAt(pixels, y * side + x);
}

/**
 * The mean change per byte, from 0 to 255. Alpha bytes count too, and untouched surroundings thin
 * the number out, which is why small thresholds are enough.
 */
const difference = (one: Uint8ClampedArray, two: Uint8ClampedArray) =>
	one.reduce((sum, part, at) => sum + Math.abs(part - (two[at] ?? 0)), 0) /
	one.length;

test("each tool changes a face, and as much of a large photo as of the small one on the screen", async () => {
	const changes: Retouch[] = [
		{ kind: "sculpt", mesh, values: { faceHorSize: -50, eyesSize: 30 } },
		{ kind: "teethWhiten", mesh, value: 80 },
		{
			kind: "eye",
			mesh,
			whiten: 80,
			size: 20,
			color: "#2196f3",
			opacity: 80,
		},
		{ kind: "lighting", mesh, x: 0.4, y: 0.1, size: 50, value: 80 },
		{ kind: "beautify", mesh, value: 80 },
		{ kind: "expression", mesh, expression: "surprised", value: 80 },
		{
			kind: "makeUp",
			mesh,
			looks: [
				{ look: { part: "lips", color: "#b3152a" }, value: 80 },
				{ look: { part: "blush", color: "#dd7a86" }, value: 80 },
				{ look: { part: "eyelashes", length: 0.3 }, value: 80 },
			],
		},
	];
	// Scaling alone already changes pixels a little. That difference is measured without any tool,
	// so that it is not blamed on one.
	const [small, large] = [await seen(undefined), await seen(undefined, 3)];
	const noise = difference(small, large);
	for (const change of changes) {
		const [changed, kept] = [await seen(change), await seen(change, 3)];
		expect(difference(small, changed), change.kind).toBeGreaterThan(0.05);
		// A tool that worked in fixed pixels instead of widths of the face would look weaker or
		// finer at scale 3 and exceed this.
		expect(difference(changed, kept), change.kind).toBeLessThan(noise + 0.3);
	}
});

test("teeth lose their yellow and nothing else does, and make-up colours lips but not teeth", async () => {
	const before = await seen(undefined);
	// Point 17 is listed twice so that the lip is sampled two thirds of the way from 14 to 17,
	// clear of the teeth.
	const [teeth, lip, cheek] = [[13, 14], [17, 14, 17], [50]];
	const white = await seen({ kind: "teethWhiten", mesh, value: 100 });
	const [, , yellow] = colorAt(white, teeth);
	expect(yellow).toBeLessThan(colorAt(before, teeth)[2] * 0.6);
	// Teeth may lose their yellow but must not turn blue, which is what a clearly negative number
	// would mean.
	expect(yellow).toBeGreaterThan(-0.005);
	// Compared for equality, not closeness: outside its mask the tool has to return the very same
	// pixels.
	for (const other of [lip, cheek])
		expect(colorAt(white, other)).toEqual(colorAt(before, other));

	const red = await seen({
		kind: "makeUp",
		mesh,
		looks: [{ look: { part: "lips", color: "#b3152a" }, value: 100 }],
	});
	expect(colorAt(red, lip)[1]).toBeGreaterThan(colorAt(before, lip)[1] + 0.06);
	expect(colorAt(red, teeth)[1]).toBeLessThan(colorAt(before, teeth)[1] + 0.01);
	expect(colorAt(red, cheek)).toEqual(colorAt(before, cheek));
});

test("blush ends where a face that is turned away does, also before a wall of the same colour", async () => {
	const { width, height } = photo;
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	// One flat colour for cheek and wall leaves the mesh as the only thing that tells where the
	// face ends.
	context.fillStyle = "#d8a48c";
	context.fillRect(0, 0, width, height);
	const { x: middle = 0, z: depth = 0 } = mesh[152] ?? {};
	// Turns the mesh around an upright axis through point 152. As 0.8² + 0.6² = 1 this is a pure
	// rotation, of about 37 degrees, and distances between x and z are kept.
	const turned = mesh.map(({ x, y, z }) => ({
		x: middle + 0.8 * (x - middle) - 0.6 * (z - depth),
		y,
		z: depth + 0.8 * (z - depth) + 0.6 * (x - middle),
	}));
	const look = { part: "blush", color: "#dd2a66" } as const;
	const rouged = await retouch(
		await createImageBitmap(canvas),
		[{ kind: "makeUp", mesh: turned, looks: [{ look, value: 100 }] }],
		() => Promise.reject(new Error("Faces need no files")),
	);
	// The green of the bare wall, which has to be read before the result is drawn over the same
	// canvas. Pink blush shows up as a loss of green.
	const [before = 0] = context.getImageData(0, 0, 1, 1).data.slice(1);
	context.drawImage(rouged, 0, 0);
	const greenAt = (point: number, away = 0) => {
		const { x = 0, y = 0 } = turned[point] ?? {};
		const at = [
			Math.round((x + away) * width),
			Math.round(y * height),
		] as const;
		return context.getImageData(...at, 1, 1).data[1] ?? 0;
	};
	// Looks 0.075 of the photo's width inwards from the edge of the cheek, then 0.02 outwards,
	// where the wall must stay nearly as it was.
	expect(greenAt(454, -0.075)).toBeLessThan(before - 12);
	// Beside the cheek.
	expect(Math.abs(greenAt(454, 0.02) - before)).toBeLessThan(3);
});

test("an eye behind hair gets no make-up, and the other one does", async () => {
	const { width, height } = photo;
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0);
	const placeOf = (point: number) => {
		const { x = 0, y = 0 } = mesh[point] ?? {};
		return [Math.round(x * width), Math.round(y * height)] as const;
	};
	const [left, top] = placeOf(336);
	const [right, bottom] = placeOf(454);
	// Paints upright stripes over one eye, every third column darker, so that the cover has some
	// texture like strands of hair.
	for (let x = left; x < right; x++) {
		context.fillStyle = x % 3 ? "#6b4a2c" : "#5e4026";
		context.fillRect(x, top - 10, 1, bottom - top + 20);
	}
	const pixelsAround = (point: number) => {
		const [x, y] = placeOf(point);
		return context.getImageData(x - 12, y - 9, 24, 18).data;
	};
	// Copies of both eyes' surroundings, taken before the made-up photo is drawn onto this canvas.
	const before = [468, 473].map(pixelsAround);
	const line = { color: "#e02080", thickness: 0.1, wing: 0.2 };
	const madeUp = await retouch(
		await createImageBitmap(canvas),
		[
			{
				kind: "makeUp",
				mesh,
				looks: [{ look: { part: "eyeliner", ...line }, value: 100 }],
			},
		],
		() => Promise.reject(new Error("Faces need no files")),
	);
	context.drawImage(madeUp, 0, 0);
	// Takes the largest change of a single byte: a thin line would hardly show in an average.
	const changes = [468, 473].map((point, at) =>
		pixelsAround(point).reduce(
			(most, value, byte) =>
				Math.max(most, Math.abs(value - (before[at]?.[byte] ?? 0))),
			0,
		),
	);
	expect(changes[0]).toBeGreaterThan(40);
	expect(changes[1]).toBeLessThan(4);
});

test("who laughs shows fewer teeth with a smile, and all of them with a bigger one", async () => {
	const teethIn = (pixels: Uint8ClampedArray) => {
		let teeth = 0;
		for (let x = -20; x <= 20; x++)
			for (let y = -20; y <= 20; y++) {
				// Counts pixels in a square of 41 by 41 that are light and hardly red, which
				// leaves out lips and gums.
				const [light, red] = labAt(pixels, middle + y * side + x);
				if (light > 0.8 && red < 0.018) teeth++;
			}
		return teeth;
	};
	const { left, top, length } = place();
	const { x, y } = mesh[14] as FaceMesh[number];
	const pixel = (at: number, from: number) =>
		Math.round(((at - from) / length) * side);
	// The index of the pixel at mesh point 14. `teethIn` reads it, so it has to be set before the
	// first call below.
	const middle =
		pixel(y * photo.height, top) * side + pixel(x * photo.width, left);
	const before = teethIn(await seen(undefined));
	const expressed = async (expression: "smile" | "bigSmile") =>
		teethIn(await seen({ kind: "expression", mesh, expression, value: 80 }));
	// Makes sure that the portrait shows teeth at all; the shares below would mean little
	// otherwise.
	expect(before).toBeGreaterThan(50);
	const fewer = await expressed("smile");
	expect(fewer).toBeLessThan(before * 0.8);
	// With 200 such pixels before, a smile has to leave between 40 and 160: a smaller laugh, not a
	// shut mouth.
	expect(fewer).toBeGreaterThan(before * 0.2);
	expect(await expressed("bigSmile")).toBeGreaterThan(before * 0.7);
});

test("closed eyes take on no colour", async () => {
	const canvas = new OffscreenCanvas(photo.width, photo.height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(photo, 0, 0);
	context.fillStyle = "#e2b49c";
	// Covers each iris with a patch of skin colour, 24 by 16 pixels, while the mesh still says
	// that there are eyes.
	for (const iris of [468, 473]) {
		const { x, y } = mesh[iris] as FaceMesh[number];
		context.fillRect(x * photo.width - 12, y * photo.height - 8, 24, 16);
	}
	const open = photo;
	const blue = { whiten: 0, size: 0, color: "#2196f3", opacity: 100 };
	const change = { kind: "eye", mesh, ...blue } as const;
	// First shows that this change is visible on open eyes, without which the equality below would
	// prove nothing.
	expect(difference(await seen(undefined), await seen(change))).toBeGreaterThan(
		0.05,
	);
	// `seen` reads the shared photo, so the painted one takes its place for a moment and the open
	// one is put back afterwards.
	photo = await createImageBitmap(canvas);
	expect(await seen(change)).toEqual(await seen(undefined));
	photo = open;
});
