import { beforeAll, expect, test } from "vitest";
import { presets as glassesPresets } from "../../../content/presets/glasses/presets.ts";
import { modelEngine } from "../../../src/native/modelEngine.ts";
import { drawMask } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import portrait from "../../models/fixtures/astronaut.jpg?url";
import { FaceFrame, type FaceMesh, outline } from "./face/mesh/faceFrame.ts";
import { GlassesFrame } from "./glasses/glassesFrame.ts";
import { wearsGlasses } from "./glasses/wearsGlasses.ts";
import { labAt } from "./labColors.ts";
import type { LightPlan } from "./light/lightPlan.ts";
import { type Retouch, retouch } from "./retouch.ts";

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

const cheek = 50;
const [wall, hair, chest] = [
	[0.1, 0.1],
	[0.44, 0.06],
	[0.5, 0.85],
] as const;

test("sunglasses are seen as such, hide both eyes, and change nothing beside them", async () => {
	expect(wearsGlasses(photo, mesh)).toBe(false);
	const { aviator, sunClassic, tortoise } = glassesPresets.glasses;
	for (const { retouch: style } of [aviator, sunClassic, tortoise]) {
		const worn = await after({ kind: "glasses", mesh, style });
		expect(wearsGlasses(worn, mesh)).toBe(true);
		for (const place of [wall, chest, 13])
			expect(colorAt(worn, place)).toEqual(colorAt(photo, place));
		const skin = colorAt(photo, cheek)[0];
		// The whites of the eyes are the first to shine through.
		for (const white of [33, 263, 468, 473])
			expect(colorAt(worn, white)[0]).toBeLessThan(skin * 0.5);
	}
});

test.each([
	["left", -1],
	["right", 1],
])(
	"on a head turned to the %s, the far lens is narrower and stays before the face",
	(_, side) => {
		const angle = (side * Math.PI) / 7;
		const turned = mesh.map(({ x, y, z }) => ({
			x: 0.5 + (x - 0.5) * Math.cos(angle) - z * Math.sin(angle),
			y,
			z: z * Math.cos(angle) + (x - 0.5) * Math.sin(angle),
		}));
		const face = new FaceFrame(turned, photo);
		const glasses = new GlassesFrame(face);
		const across = (x: number) => glasses.place(x * side, 0)[0] * side;
		const far = across(0.43) - across(0.06);
		const near = across(-0.06) - across(-0.43);
		expect(far).toBeLessThan(near * 0.75);
		const edge = Math.max(...face.points(outline).map(([x]) => x * side));
		expect(across(0.43) - edge).toBeLessThan(face.width * 0.05);
	},
);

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

test("one tap gives dark faces much light, and bright ones hardly any", async () => {
	const dark = redrawn((context) => {
		context.filter = "brightness(0.5)";
		context.drawImage(photo, 0, 0);
	});
	const changes: readonly Retouch[] = [
		{ kind: "beautify", mesh, value: 70 },
		{ kind: "faceExposure", faces: [mesh], value: 70 },
	];
	for (const change of changes) {
		const gain = async (before: ImageBitmap) =>
			colorAt(await after(change, before), cheek)[0] /
			colorAt(before, cheek)[0];
		const [much, little] = [await gain(dark), await gain(photo)];
		expect(much, change.kind).toBeGreaterThan(1.08);
		expect(little, change.kind).toBeGreaterThan(0.98);
		expect(little, change.kind).toBeLessThan(much - 0.04);
	}
});

/** One hard lamp in a dark room. */
const sideLight: LightPlan = {
	own: { color: "#ffffff", light: 0.2 },
	behind: { color: "#ffffff", light: 0.2 },
	lamps: [{ from: [1, -0.4, 0.3], color: "#fff4e6", light: 1.8 }],
};

test("new light comes from a side and leaves the wall dark, as much as is wanted of it", async () => {
	const lit = (value: number) =>
		after({
			kind: "relight",
			mask: "mask.png",
			faces: [mesh],
			value,
			plan: sideLight,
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

test("a dark photo gets no darker by a single lamp", async () => {
	const dark = redrawn((context) => {
		context.filter = "brightness(0.3)";
		context.drawImage(photo, 0, 0);
	});
	const lit = await after(
		{
			kind: "relight",
			mask: "mask.png",
			faces: [mesh],
			value: 100,
			plan: sideLight,
		},
		dark,
	);
	for (const place of [wall, chest])
		expect(colorAt(lit, place)[0]).toBeGreaterThan(
			colorAt(dark, place)[0] * 0.8,
		);
});
