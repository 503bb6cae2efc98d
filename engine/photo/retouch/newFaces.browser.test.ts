import { beforeAll, expect, test } from "vitest";
import { presets as glassesPresets } from "../../../content/presets/glasses/presets.ts";
import { presets as lightPresets } from "../../../content/presets/lighting/presets.ts";
import { modelEngine } from "../../../src/native/modelEngine.ts";
import { drawMask } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import portrait from "../../models/fixtures/astronaut.jpg?url";
import { expressionsFor } from "./face/expression.ts";
import { FaceFrame, type FaceMesh } from "./face/faceFrame.ts";
import { wearsGlasses } from "./glasses/wearsGlasses.ts";
import { labAt } from "./labColors.ts";
import { type Retouch, retouch } from "./retouch.ts";
import { fineDetail } from "./swap/fineDetail.ts";
import { swapProblem } from "./swap/swapProblem.ts";

let photo: ImageBitmap;
let mesh: FaceMesh;
const files = new Map<string, File>();

const meshIn = async (picture: ImageBitmap): Promise<FaceMesh> => {
	const [face] = await modelEngine.calls.findFaces(
		await createImageBitmap(picture),
	);
	return face?.points ?? [];
};

beforeAll(async () => {
	photo = await createImageBitmap(await (await fetch(portrait)).blob());
	mesh = await meshIn(photo);
	const subject = await modelEngine.calls.subjectOf(
		await createImageBitmap(photo),
	);
	if (!subject) throw new Error("Nobody was cut out.");
	files.set(
		"mask.png",
		new File([await drawMask(subject).convertToBlob()], "mask.png"),
	);
});

const after = (change: Retouch, before = photo) =>
	retouch(before, [change], async (path) => files.get(path) as File);

/** Another picture out of this one. */
function redrawn(
	draw: (context: OffscreenCanvasRenderingContext2D) => void,
): ImageBitmap {
	const { canvas, context } = readableCanvas(photo);
	draw(context);
	return canvas.transferToImageBitmap();
}

/** The colour at a place of the photo, or at a point of the mesh (see `labOf`). */
function colorAt(picture: ImageBitmap, at: number | readonly [number, number]) {
	const { x, y } = mesh[at as number] ?? { x: 0, y: 0 };
	const [across, down] = typeof at === "number" ? [x, y] : at;
	const { context } = readableCanvas({ width: 1, height: 1 });
	const [left, top] = [across * picture.width, down * picture.height];
	context.drawImage(picture, left - 2, top - 2, 4, 4, 0, 0, 1, 1);
	return labAt(context.getImageData(0, 0, 1, 1).data, 0);
}

type Corner = readonly [x: number, y: number];

const cheek = 50;
const [wall, hair, chest] = [
	[0.1, 0.1],
	[0.44, 0.06],
	[0.5, 0.85],
] as const;

test("the face of another photo comes in this one's light, and nothing else changes", async () => {
	// The same person, darker, bluer and with green eyes.
	const other = redrawn((context) => {
		context.filter = "brightness(0.95)";
		context.drawImage(photo, 0, 0);
		context.filter = "none";
		context.fillStyle = "#0040ff20";
		context.fillRect(0, 0, photo.width, photo.height);
		context.fillStyle = "#00b040";
		for (const iris of [468, 473]) {
			const { x, y } = mesh[iris] as FaceMesh[number];
			context.fillRect(x * photo.width - 3, y * photo.height - 3, 6, 6);
		}
	});
	const { canvas, context } = readableCanvas(other);
	context.drawImage(other, 0, 0);
	files.set("other.png", new File([await canvas.convertToBlob()], "other.png"));
	expect(swapProblem(photo, mesh, other, mesh)).toBeUndefined();
	const swapped = await after({
		kind: "faceSwap",
		mesh,
		path: "other.png",
		face: mesh,
	});
	const [green, was] = [colorAt(swapped, 468), colorAt(photo, 468)];
	expect(green[1]).toBeLessThan(was[1] - 0.05);
	const [skin, own] = [colorAt(swapped, cheek), colorAt(photo, cheek)];
	for (const channel of [0, 1, 2] as const)
		expect(Math.abs(skin[channel] - own[channel])).toBeLessThan(0.03);
	for (const place of [wall, hair, chest])
		expect(colorAt(swapped, place)).toEqual(colorAt(photo, place));
});

test("glasses are seen as glasses, and then neither a face nor other glasses fit there", async () => {
	expect(wearsGlasses(photo, mesh)).toBe(false);
	const { classic, sunClassic, rectangle } = glassesPresets.glasses;
	for (const { retouch: style } of [classic, sunClassic, rectangle]) {
		const worn = await after({ kind: "glasses", mesh, style });
		expect(wearsGlasses(worn, mesh)).toBe(true);
		expect(swapProblem(photo, mesh, worn, mesh)).toBe("glasses");
		for (const place of [wall, chest, 13])
			expect(colorAt(worn, place)).toEqual(colorAt(photo, place));
	}
	const small = await createImageBitmap(photo, { resizeWidth: 200 });
	expect(swapProblem(photo, mesh, small, mesh)).toBe("small");
});

test("a face comes as blurred as the photo it is put into", async () => {
	const crisp = redrawn((context) => context.drawImage(photo, 0, 0));
	const blurred = redrawn((context) => {
		context.filter = "blur(1.5px)";
		context.drawImage(photo, 0, 0);
	});
	const frameOf = (picture: ImageBitmap) => new FaceFrame(mesh, picture);
	const crispness = (picture: ImageBitmap) =>
		fineDetail(picture, frameOf(picture), 1).crispness;
	const { canvas, context } = readableCanvas(crisp);
	context.drawImage(crisp, 0, 0);
	files.set("crisp.png", new File([await canvas.convertToBlob()], "crisp.png"));
	const swap = {
		kind: "faceSwap",
		mesh,
		path: "crisp.png",
		face: mesh,
	} as const;
	const [there, here] = [crispness(crisp), crispness(blurred)];
	expect(here).toBeLessThan(there * 0.7);
	expect(crispness(await after(swap, blurred))).toBeLessThan(
		(there + here) / 2,
	);
	expect(crispness(await after(swap, crisp))).toBeGreaterThan(
		(there + here) / 2,
	);
});

test("a face lit from the front isn't put where half of it would lie in the shade", () => {
	const shaded = redrawn((context) => {
		context.drawImage(photo, 0, 0);
		context.fillStyle = "#000000c0";
		const { x } = mesh[4] as FaceMesh[number];
		context.fillRect(0, 0, x * photo.width, photo.height);
	});
	expect(swapProblem(shaded, mesh, photo, mesh)).toBe("light");
	expect(swapProblem(shaded, mesh, shaded, mesh)).not.toBe("light");
});

test.each([
	["a cheek", 280],
	["the end of a brow", 300],
])(
	"strands of the colour of skin over %s stay in their photo",
	async (_, point) => {
		const { x, y } = mesh[point] as FaceMesh[number];
		const side = 12;
		const [left, top] = [x * photo.width - side, y * photo.height - side / 2];
		const blond = redrawn((context) => {
			context.drawImage(photo, 0, 0);
			for (let strand = 0; strand < 20; strand++) {
				context.fillStyle = strand % 2 ? "#ffffff30" : "#00000028";
				context.fillRect(left - 2 + strand * 2, top - 20, 2, 60);
			}
		});
		const { canvas, context } = readableCanvas(blond);
		context.drawImage(blond, 0, 0);
		files.set(
			"blond.png",
			new File([await canvas.convertToBlob()], "blond.png"),
		);
		/** How much the light changes from pixel to pixel across the strands. */
		const strandsOn = (picture: ImageBitmap) => {
			const { context } = readableCanvas({ width: side, height: side });
			context.drawImage(picture, -Math.round(left), -Math.round(top));
			const { data } = context.getImageData(0, 0, side, side);
			let sum = 0;
			for (let at = 1; at < side ** 2; at++)
				if (at % side)
					sum += Math.abs(labAt(data, at)[0] - labAt(data, at - 1)[0]);
			return sum;
		};
		const swap = { kind: "faceSwap", path: "blond.png", face: mesh } as const;
		expect(strandsOn(await after({ ...swap, mesh }))).toBeLessThan(
			strandsOn(blond) / 3,
		);
	},
);

test("a face behind hair is not taken into another photo", async () => {
	const hairy = redrawn((context) => {
		context.drawImage(photo, 0, 0);
		const { x, y } = mesh[280] as FaceMesh[number];
		context.strokeStyle = "#604020";
		for (let strand = -9; strand < 10; strand += 3) {
			const across = x * photo.width + strand;
			context.moveTo(across, y * photo.height - 25);
			context.lineTo(across + 3, y * photo.height + 20);
		}
		context.stroke();
	});
	expect(swapProblem(photo, mesh, photo, mesh)).toBeUndefined();
	expect(swapProblem(photo, mesh, hairy, mesh)).toBe("covered");
});

test("a big smile lifts the corners of a mouth, and surprise the brows", async () => {
	/** How high a point lies above the tip of the nose, in heights of the face. */
	const heightOf = (of: FaceMesh, point: number) => {
		const y = (index: number) => of[index]?.y ?? 0;
		return (y(4) - y(point)) / (y(152) - y(10));
	};
	const change = async (
		expression: "bigSmile" | "surprised",
		point: number,
	) => {
		const result = await after({
			kind: "expression",
			mesh,
			expression,
			value: 100,
		});
		return heightOf(await meshIn(result), point) - heightOf(mesh, point);
	};
	expect(await change("bigSmile", 61)).toBeGreaterThan(0.01);
	expect(await change("surprised", 105)).toBeGreaterThan(0.005);
});

test("who laughs is offered to laugh more or less, and who doesn't to frown", () => {
	const inner = { 191: 95, 80: 88, 81: 178, 82: 87, 13: 14, 312: 317 };
	const others = { 311: 402, 310: 318, 415: 324 };
	const closed = mesh.slice();
	for (const [upper, lower] of Object.entries({ ...inner, ...others }))
		closed[lower] = mesh[Number(upper)] as FaceMesh[number];
	const [left, right, lip] = [78, 308, 13].map((point) => {
		const { x, y } = mesh[point] as FaceMesh[number];
		return [x * photo.width, y * photo.height] as const;
	}) as [...[Corner, Corner, Corner]];
	const lips = redrawn((context) => {
		context.drawImage(photo, 0, 0);
		context.fillStyle = "#b0606a";
		context.fillRect(left[0], lip[1] - 1, right[0] - left[0], 9);
	});
	expect(expressionsFor(photo, mesh)).toContain("bigSmile");
	expect(expressionsFor(photo, mesh)).not.toContain("angry");
	expect(expressionsFor(lips, closed)).toContain("angry");
});

test("one tap takes a red spot out of a cheek, and leaves eyes, lips and background their colours", async () => {
	const spotted = redrawn((context) => {
		context.drawImage(photo, 0, 0);
		const { x, y } = mesh[cheek] as FaceMesh[number];
		context.fillStyle = "#c8283060";
		context.beginPath();
		context.arc(x * photo.width, y * photo.height, 2.5, 0, Math.PI * 2);
		context.fill();
	});
	const redness = (picture: ImageBitmap) =>
		colorAt(picture, cheek)[1] - colorAt(photo, cheek)[1];
	const better = await after({ kind: "beautify", mesh, value: 100 }, spotted);
	expect(redness(spotted)).toBeGreaterThan(0.02);
	expect(redness(better)).toBeLessThan(redness(spotted) * 0.6);
	for (const place of [wall, hair, chest])
		expect(colorAt(better, place)).toEqual(colorAt(photo, place));
	for (const point of [468, 17]) {
		const [now, was] = [colorAt(better, point), colorAt(photo, point)];
		expect(Math.abs(now[1] - was[1]), `${point}`).toBeLessThan(0.01);
	}
});

test("new light comes from a side and leaves the wall dark, as much as is wanted of it", async () => {
	const { dramatic } = lightPresets.lighting;
	const lit = (value: number) =>
		after({
			kind: "relight",
			mask: "mask.png",
			faces: [mesh],
			value,
			plan: dramatic.retouch,
		});
	const [full, none] = [await lit(100), await lit(0)];
	const gain = (point: number) =>
		colorAt(full, point)[0] / colorAt(photo, point)[0];
	const sides = [gain(cheek), gain(280)].sort((a, b) => a - b);
	expect(sides[1]).toBeGreaterThan((sides[0] as number) * 1.15);
	expect(colorAt(full, wall)[0]).toBeLessThan(colorAt(photo, wall)[0] * 0.7);
	for (const place of [wall, cheek, chest])
		expect(colorAt(none, place)[0]).toBeCloseTo(colorAt(photo, place)[0], 1);
});
