/*
 * Runs `fillPart` in a real canvas on painted scenes and judges the pixels it gives back. Helpers
 * build a photo with its mask or people. Most tests then lay the returned part over the photo at
 * its `left` and `top` and read colours there, while others look only at `isPoor`. Colours are
 * chosen so that a single channel, or red against green, tells what was copied, so a changed
 * colour may need a changed limit.
 */
import { expect, test } from "vitest";
import { readMask } from "../../mask/maskPicture.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { fillPart } from "./fillPart.ts";

/** A ball in the sky, and a mask that was painted over it at another size. */
async function ballInTheSky() {
	const { canvas, context } = readableCanvas({ width: 900, height: 600 });
	const sky = context.createLinearGradient(0, 0, 0, 600);
	sky.addColorStop(0, "rgb(40, 90, 200)");
	sky.addColorStop(1, "rgb(140, 190, 240)");
	context.fillStyle = sky;
	context.fillRect(0, 0, 900, 600);
	context.fillStyle = "red";
	context.fillRect(400, 200, 60, 60);
	// A third of the photo's size. Times three, the mask covers columns 393 to 467 and rows 192 to
	// 266, which leaves 7 or 8 pixels around the red square.
	const mask = readableCanvas({ width: 300, height: 200 });
	mask.context.fillRect(131, 64, 25, 25);
	return { photo: await createImageBitmap(canvas), mask: mask.canvas, context };
}

test("takes a thing away, with a soft edge, and says so where it would leave half a vehicle", async () => {
	const { photo, mask, context } = await ballInTheSky();
	const part = fillPart(photo, mask);
	if (!part) throw new Error("Nothing was filled");
	expect(part.picture.width).toBeLessThan(150);
	expect(part.isPoor).toBe(false);
	const before = { faces: [], hidesVehicle: true };
	expect(fillPart(photo, mask, before)?.isPoor).toBe(true);
	context.drawImage(part.picture, part.left, part.top);
	const { data } = context.getImageData(0, 0, 900, 600);
	// Only every fourth value is a red one. Without a start value, `reduce` begins with the first,
	// which is red as well.
	const reddest = data.reduce((most, value, at) =>
		at % 4 ? most : Math.max(most, value),
	);
	// The sky's own red ends at 140 and the square's is 255, so even a faint rest of its edge
	// would show.
	expect(reddest).toBeLessThan(145);
});

test("leaves nothing of a hair that the mask covers in part", async () => {
	const size = { width: 1600, height: 400 };
	const { canvas, context } = readableCanvas(size);
	context.fillStyle = "#aaa";
	context.fillRect(0, 0, 1600, 400);
	context.fillStyle = "#000";
	context.fillRect(700, 200, 200, 2);
	const mask = readableCanvas(size);
	// The mask stays below half its full strength here, so a plain cut at the middle would miss
	// the hair.
	mask.context.globalAlpha = 0.4;
	mask.context.fillRect(700, 200, 200, 2);
	const part = fillPart(await createImageBitmap(canvas), mask.canvas);
	if (!part) throw new Error("Nothing was filled");
	context.drawImage(part.picture, part.left, part.top);
	const { data } = context.getImageData(700, 190, 200, 20);
	// The ground is 170 and the hair 0. Alpha values are read too, but at 255 they can't lower the
	// minimum.
	expect(Math.min(...data)).toBeGreaterThan(160);
});

/** Stripes, and two people before them: skin with dark eyes, and something red to wear. */
async function twoPeople() {
	const { canvas, context } = readableCanvas({ width: 800, height: 600 });
	for (let x = 0; x < 800; x += 20) {
		// Both greens have more green than red, while skin, clothes and eyes have more red. The
		// tests below tell people from wall by this alone.
		context.fillStyle = x % 40 ? "rgb(60, 120, 60)" : "rgb(60, 140, 90)";
		context.fillRect(x, 0, 20, 600);
	}
	const bodies = readableCanvas({ width: 200, height: 150 });
	// Scaled so that the same coordinates paint the photo and the bodies, which are a quarter of
	// its size.
	bodies.context.scale(0.25, 0.25);
	const faces = [200, 400].map((left) => {
		for (const each of [context, bodies.context]) {
			each.fillStyle = "rgb(220, 60, 40)";
			// The clothes reach from 160 to 360 and from 360 to 560: the two people touch without
			// overlapping.
			each.fillRect(left - 40, 300, 200, 300);
			each.fillStyle = "rgb(230, 170, 140)";
			each.fillRect(left, 150, 120, 150);
		}
		context.fillStyle = "rgb(20, 10, 10)";
		for (const eye of [25, 75]) context.fillRect(left + eye, 200, 20, 10);
		return { x: left / 800, y: 0.25, width: 0.15, height: 0.25 };
	});
	return {
		photo: await createImageBitmap(canvas),
		people: { faces, bodies: readMask(bodies.canvas, bodies.canvas) },
	};
}

/** How much of a filling is redder than green. */
function redShare(part: ReturnType<typeof fillPart>): number {
	if (!part) throw new Error("Nothing was filled");
	const { width, height } = part.picture;
	const { context } = readableCanvas(part.picture);
	context.drawImage(part.picture, 0, 0);
	const { data } = context.getImageData(0, 0, width, height);
	let [red, all] = [0, 0];
	for (let at = 0; at < data.length; at += 4) {
		// Pixels that are not fully opaque don't count. If none were opaque, the share would be
		// NaN and fail both limits.
		if ((data[at + 3] as number) < 255) continue;
		all++;
		if ((data[at] as number) > (data[at + 1] as number)) red++;
	}
	return red / all;
}

// The third hole has 40 of its 140 columns on clothes, a share of 0.29. That is just under
// `leastWorn` in bystanders.ts, so it counts as a thing beside somebody; a slightly wider overlap
// would change the case.
test.each([
	["nobody's face beside a thing", [322, 150, 76, 100], 0, 0.01],
	["no part of others behind somebody who goes", [360, 130, 210, 470], 0, 0.01],
	["nobody's clothes behind a thing", [520, 330, 140, 220], 0, 0.01],
	["but a spot on a face is mended with skin", [235, 240, 20, 20], 0.999, 1],
] as const)("copies %s", async (_name, [x, y, width, height], least, most) => {
	const { photo, people } = await twoPeople();
	const mask = readableCanvas(photo);
	mask.context.fillRect(x, y, width, height);
	const share = redShare(fillPart(photo, mask.canvas, people));
	expect(share).toBeGreaterThanOrEqual(least);
	expect(share).toBeLessThanOrEqual(most);
});

// Each case names a point that must become skin and one that must become wall, both inside the
// holes. The crack is 10 pixels high, thinner than 0.35 of a face's 150, and the last hole has 40
// of its 180 columns on the face.
test.each([
	[
		"a spot on a cheek, and something on the wall",
		[
			[235, 240, 20, 20],
			[620, 60, 90, 90],
		],
		[245, 250],
		[665, 105],
	],
	[
		"a crack across a face and the wall",
		[[0, 240, 800, 10]],
		[260, 245],
		[370, 245],
	],
	[
		"half a cheek, and the wall beside it",
		[[60, 220, 180, 70]],
		[220, 255],
		[100, 255],
	],
] as const)("fills %s each with its own", async (_name, holes, skin, wall) => {
	const { photo, people } = await twoPeople();
	const mask = readableCanvas(photo);
	for (const [x, y, width, height] of holes)
		mask.context.fillRect(x, y, width, height);
	const part = fillPart(photo, mask.canvas, people);
	if (!part) throw new Error("Nothing was filled");
	const { context } = readableCanvas(photo);
	context.drawImage(photo, 0, 0);
	context.drawImage(part.picture, part.left, part.top);
	const isRed = [skin, wall].map(([x, y]) => {
		const [red = 0, green = 0] = context.getImageData(x, y, 1, 1).data;
		return red > green;
	});
	expect(isRed).toEqual([true, false]);
});

// By `featureShare` in hidesFace.ts a piece counts from 0.3 of the face's height, here 45 pixels.
// The first hole is 50 by 60, the spot only 20 by 20. Who is covered by more than half isn't among
// `facesLeft`.
test.each([
	["an eye goes with a spot on a cheek", [215, 180, 50, 60], true],
	["only the spot goes", [235, 240, 20, 20], false],
	["somebody goes as a whole", [160, 150, 200, 450], false],
] as const)(
	"tells whether a face is spoilt: %s",
	async (_name, [x, y, width, height], is) => {
		const { photo, people } = await twoPeople();
		const mask = readableCanvas(photo);
		mask.context.fillRect(x, y, width, height);
		expect(fillPart(photo, mask.canvas, people)?.isPoor).toBe(is);
	},
);

test("leaves whoever touches what goes as they are", async () => {
	const { photo, people } = await twoPeople();
	const mask = readableCanvas(photo);
	mask.context.fillRect(160, 150, 200, 450);
	const other = readableCanvas(photo);
	other.context.fillRect(360, 300, 200, 300);
	const beside = readMask(other.canvas, other.canvas);
	const part = fillPart(photo, mask.canvas, { ...people, beside });
	if (!part) throw new Error("Nothing was filled");
	const { context } = readableCanvas(photo);
	context.drawImage(photo, 0, 0);
	context.drawImage(part.picture, part.left, part.top);
	// One point lies in the hole, 10 pixels before its edge, the other 2 pixels beyond it on the
	// neighbour's clothes.
	const [gone, beyond] = [350, 362].map(
		(x) => context.getImageData(x, 450, 1, 1).data[0] as number,
	);
	expect(gone).toBeLessThan(100);
	// Exactly the painted red: not even a soft edge may mix into the neighbour.
	expect(beyond).toBe(220);
});

/** A box on a bright floor, whose shadow no mask covers, before a wall. */
async function boxWithShadow(
	wall: (x: number, y: number) => string,
	shadow = { top: 290, color: "rgb(95 95 90)" },
) {
	const { canvas, context } = readableCanvas({ width: 600, height: 400 });
	for (let y = 0; y < 400; y += 10)
		for (let x = 0; x < 600; x += 10) {
			const light = 200 + ((x * 7 + y * 3) % 20);
			context.fillStyle = y < 200 ? wall(x, y) : `rgb(${light} ${light} 190)`;
			context.fillRect(x, y, 10, 10);
		}
	context.fillStyle = shadow.color;
	context.fillRect(230, shadow.top, 160, 20);
	// Painted after the shadow, so the box hides its middle. By default 20 pixels show on either
	// side and 10 below, none of them in the mask.
	context.fillStyle = "rgb(200 30 30)";
	context.fillRect(250, 100, 120, 200);
	const mask = readableCanvas(canvas);
	mask.context.fillRect(250, 100, 120, 200);
	const subject = readMask(mask.canvas, { width: 150, height: 100 });
	const part = fillPart(await createImageBitmap(canvas), mask.canvas, {
		faces: [],
		subject,
	});
	if (!part) throw new Error("Nothing was filled");
	context.drawImage(part.picture, part.left, part.top);
	return { context, isPoor: part.isPoor };
}

test("takes a thing's shadow with it", async () => {
	const { context, isPoor } = await boxWithShadow(() => "rgb(120 150 180)");
	const { data } = context.getImageData(235, 292, 150, 16);
	// The floor's darkest channel is 190, the shadow's brightest is 95 and the box's green is 30,
	// so a rest of either would fail.
	expect(Math.min(...data)).toBeGreaterThan(160);
	expect(isPoor).toBe(false);
});

test.each([
	["the same ground, takes", "rgb(205 205 190)", "rgb(95 95 90)", true],
	["a wall, leaves", "rgb(120 150 180)", "rgb(60 75 90)", false],
])(
	"above a thing with %s what is dark there",
	async (_, wall, color, isGone) => {
		const { context } = await boxWithShadow(() => wall, { top: 90, color });
		const [red = 0] = context.getImageData(236, 94, 1, 1).data;
		// Both walls have more red than 110 (205 and 120) and both dark strips less (95 and 60),
		// so one limit serves both cases.
		expect(red > 110).toBe(isGone);
	},
);

// The hue runs from 0 to 354 across the wall and never comes back, and the lightness changes
// between 20, 40 and 60 percent.
test("tells when people would see where a thing was", async () => {
	// No two places behind it look alike.
	const { isPoor } = await boxWithShadow(
		(x, y) => `hsl(${(x * 0.6) % 360} 90% ${20 + ((x * y) % 60)}%)`,
	);
	expect(isPoor).toBe(true);
});

test("lets grass go on where letters went with all that was between them", async () => {
	const { canvas, context } = readableCanvas({ width: 600, height: 400 });
	for (let y = 0, dice = 3; y < 400; y += 4)
		for (let x = 0; x < 600; x += 4) {
			// A fixed start gives the same grass on each run. It must not be 0, which would stay
			// 0.
			dice = (dice * 48271) % 2147483647;
			context.fillStyle = `rgb(70 ${90 + (dice % 80)} 50)`;
			context.fillRect(x, y, 4, 4);
		}
	const mask = readableCanvas(canvas);
	mask.context.fillRect(150, 180, 300, 50);
	const photo = await createImageBitmap(canvas);
	const part = fillPart(photo, mask.canvas, undefined, true);
	if (!part) throw new Error("Nothing was filled");
	context.drawImage(part.picture, part.left, part.top);
	const { data } = context.getImageData(170, 195, 260, 20);
	const greens = data.filter((_, at) => at % 4 === 1).sort();
	// Untouched grass has greens from 90 to 169, so these two lie about 64 apart. A smeared
	// filling would bring them together.
	const [dark = 0, light = 0] = [0.1, 0.9].map(
		(share) => greens[Math.floor(share * greens.length)],
	);
	expect(light - dark).toBeGreaterThan(30);
});

test.each([
	["a wall", 0, false],
	["cobbles", 90, true],
])(
	"tells whether people see where letters were: on %s",
	async (_, lively, is) => {
		const { canvas, context } = readableCanvas({ width: 600, height: 400 });
		for (let y = 0, dice = 3; y < 400; y += 10)
			for (let x = 0; x < 600; x += 10) {
				dice = (dice * 48271) % 2147483647;
				// With 0 each square has a lightness of 40 percent; with 90 it varies from 40 to
				// about 85.
				context.fillStyle = `hsl(30 20% ${40 + (lively * (dice % 100)) / 200}%)`;
				context.fillRect(x, y, 10, 10);
			}
		const mask = readableCanvas(canvas);
		for (let x = 150; x < 450; x += 40) mask.context.fillRect(x, 170, 34, 60);
		const photo = await createImageBitmap(canvas);
		expect(fillPart(photo, mask.canvas, undefined, true)?.isPoor).toBe(is);
	},
);

test("has nothing to do where a mask is empty", async () => {
	const { photo } = await ballInTheSky();
	const { canvas } = readableCanvas({ width: 30, height: 20 });
	// An empty mask gives no part at all, which is why the other tests check for one before they
	// draw it.
	expect(fillPart(photo, canvas)).toBeUndefined();
});
