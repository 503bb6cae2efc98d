/*
 * Plays the erasing through on photos drawn in code, with known pixels at known places. Each test
 * opens a photo as a session, toggles a tool on, then builds its own mask and Erasing, so no panel
 * takes part. Strokes or taps fill the mask, erase() or the toolbox's ✓ turns it into a patch, and
 * single pixels tell what is gone. Some tests read the exported photo, others render just the
 * latest patch over the opened one.
 */
import { beforeAll, expect, test } from "vitest";
import { readableCanvas } from "../../../../../engine/media/readableCanvas.ts";
import type { Patch } from "../../../../../engine/photo/retouch/patch.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { Mask } from "../../../mask/mask.ts";
import { createPhotoProject } from "../../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../../session/photoSession.ts";
import { eraser } from "./eraser.tsx";
import { Erasing } from "./erasing.ts";
import { textEraser } from "./textEraser.tsx";

// Once for all tests, as savedSpots opens each export through the same module.
beforeAll(loadLocalFiles);

/**
 * Parts of width and height, as the mask takes them, so they also fit a saved photo of another
 * size. On 800 by 400 pixels the first is at (200, 200).
 */
const spots = [
	{ x: 0.25, y: 0.5 },
	{ x: 0.75, y: 0.5 },
];

/** Two red spots on a blue wall. */
async function spottedPhoto(): Promise<File> {
	const canvas = new OffscreenCanvas(800, 400);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#246";
	context.fillRect(0, 0, 800, 400);
	context.fillStyle = "#f00";
	// Squares of 20 pixels around each spot: the first goes from 190 to 210 both across and down.
	for (const { x, y } of spots)
		context.fillRect(x * 800 - 10, y * 400 - 10, 20, 20);
	return new File([await canvas.convertToBlob()], "a.png");
}

/** Which spots the saved photo still shows. */
async function savedSpots(session: PhotoSession): Promise<boolean[]> {
	const saved = await openLocalFile(await session.exportPhoto());
	const picture = await createImageBitmap(saved);
	const canvas = new OffscreenCanvas(picture.width, picture.height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(picture, 0, 0);
	// Only red is looked at: a spot has 255 and the wall 34 (0x22), so 128 tells them apart even
	// if encoding shifts the colours a little.
	return spots.map(({ x, y }) => {
		const at = [x * picture.width, y * picture.height] as const;
		return (context.getImageData(...at, 1, 1).data[0] as number) > 128;
	});
}

test("erases one thing after the other, takes them back alone, and keeps what is left", async () => {
	const folder = await createPhotoProject(await spottedPhoto());
	const session = await PhotoSession.open(folder);
	session.toolbox.toggle(eraser);
	const mask = new Mask(session.size.value);
	const erasing = new Erasing(session, mask);
	for (const spot of spots) {
		mask.begin("brush", spot, 0.1);
		mask.end();
		await erasing.erase("Eraser");
		// erase() forgets the mask once the patch is shown. If it stayed, the second round would
		// select the first spot again as well.
		expect(mask.isEmpty.value).toBe(true);
	}
	expect(spots.map((spot) => erasing.isErased(spot))).toEqual([true, true]);
	// The mask has no strokes left to take back, so each undo drops one patch: from two to one to
	// none.
	erasing.undo();
	erasing.undo();
	expect(erasing.canUndo.value).toBe(false);
	// Only the first patch returns. The second is still there to redo, but must not get into the
	// saved photo.
	erasing.redo();
	expect(spots.map((spot) => erasing.isErased(spot))).toEqual([true, false]);

	session.toolbox.keep();
	// keep() is not awaited here. The session can undo something only once the edit has arrived,
	// and an export before that could still show both spots.
	await expect.poll(() => session.canUndo.value).toBe(true);
	expect(await savedSpots(session)).toEqual([false, true]);
	await session.close();
});

// Both ways to ✓ with a stroke still selected. After a moment, the pause of 250 ms is over and the
// fill has been offered already; at once, fillSelected() has to work it out before the toolbox may
// finish.
test.each([
	["a moment later", true],
	["at once", false],
])("✓ lets what is still selected go: %s", async (_, waits) => {
	const folder = await createPhotoProject(await spottedPhoto());
	const session = await PhotoSession.open(folder);
	session.toolbox.toggle(eraser);
	const mask = new Mask(session.size.value);
	const erasing = new Erasing(session, mask);
	// In the app, EraseTools hooks this up while its panel is open. Without it, finishing at once
	// would not wait for the fill.
	session.toolbox.beforeKeep = () => erasing.fillSelected("Eraser");
	mask.begin("brush", { x: 0.25, y: 0.5 }, 0.1);
	mask.end();
	if (waits)
		await expect.poll(() => session.toolbox.isChanged.value).toBe(true);
	await session.toolbox.finish();
	await expect.poll(() => session.canUndo.value).toBe(true);
	// Only the first spot was painted over, so the second has to survive.
	expect(await savedSpots(session)).toEqual([false, true]);
	await session.close();
});

/** A ball on a bright table, and its shadow below it. */
async function ballWithShadow(): Promise<File> {
	const canvas = new OffscreenCanvas(600, 400);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "rgb(210 205 190)";
	context.fillRect(0, 0, 600, 400);
	context.fillStyle = "rgb(110 107 99)";
	context.beginPath();
	// The shadow reaches from y 248 to 276 and the ball, drawn over it, down to 260. So 16 rows of
	// shadow stay visible below the ball.
	context.ellipse(300, 262, 70, 14, 0, 0, 2 * Math.PI);
	context.fill();
	context.fillStyle = "rgb(200 30 30)";
	context.beginPath();
	context.arc(300, 200, 60, 0, 2 * Math.PI);
	context.fill();
	return new File([await canvas.convertToBlob()], "a.png");
}

test("takes the shadow of a tapped thing along, and just what was painted over", async () => {
	const session = await PhotoSession.open(
		await createPhotoProject(await ballWithShadow()),
	);
	session.toolbox.toggle(eraser);
	const mask = new Mask(session.size.value);
	const erasing = new Erasing(session, mask);
	// Erases what is selected and returns how red the photo then is just below the ball. Rendering
	// the latest patch alone needs no ✓ and no export.
	const lightBelow = async () => {
		await erasing.erase("Eraser");
		const { patch } = erasing.erased.value.at(-1) as { patch: Patch };
		const photo = await session.picture({
			looks: [],
			retouch: [{ kind: "patch", ...patch }],
		});
		const { context } = readableCanvas(photo);
		context.drawImage(photo, 0, 0);
		// On 600 by 400 pixels this is (300, 272): below the ball, which ends at 260, and still
		// within its shadow, which ends at 276. Red is 110 in the shadow and 210 on the bare
		// table.
		const [x, y] = [photo.width / 2, photo.height * 0.68];
		return context.getImageData(x, y, 1, 1).data[0];
	};
	const ball = { x: 0.5, y: 0.5 };
	mask.begin("brush", ball, 0.2);
	mask.end();
	// A painted mask covers no more than its stroke, so the shadow's 110 must still be there.
	expect(await lightBelow()).toBeLessThan(130);
	// Puts the ball back, so that the tap starts from the same photo as the brush did.
	erasing.undo();
	await erasing.things.tap(ball, () => {}, new AbortController().signal);
	// For a tapped thing, Erasing hands its surroundings to the fill as well. Near 210 means that
	// the table is seen where the shadow was.
	expect(await lightBelow()).toBeGreaterThan(190);
	await session.close();
});

test("says of what people may see that it was hard to fill, also of something small", async () => {
	const canvas = new OffscreenCanvas(600, 400);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	// Tiles of 10 pixels that no fill can continue unnoticed: the hue moves by 6 degrees per
	// column, and the lightness jumps between 20, 40 and 60%. The tile at (10, 10) has hue 6 and
	// 20 + 100 % 60 = 60%.
	for (let y = 0; y < 400; y += 10)
		for (let x = 0; x < 600; x += 10) {
			context.fillStyle = `hsl(${(x * 0.6) % 360} 90% ${20 + ((x * y) % 60)}%)`;
			context.fillRect(x, y, 10, 10);
		}
	const photo = new File([await canvas.convertToBlob()], "a.png");
	const session = await PhotoSession.open(await createPhotoProject(photo));
	session.toolbox.toggle(eraser);
	const mask = new Mask(session.size.value);
	const erasing = new Erasing(session, mask);
	const { refusal } = session.toolbox;
	const paint = async (width: number) => {
		mask.begin("brush", { x: 0.5, y: 0.5 }, width);
		mask.end();
		await erasing.erase("Eraser");
		// A doubtful fill is put in place all the same, and the mask is emptied: the refusal only
		// tells of it.
		expect(mask.isEmpty.value).toBe(true);
	};
	await paint(0.4);
	expect(refusal.value).toBe(appStrings.hardToFill);
	expect(erasing.erased.value).toHaveLength(1);
	// Undo also clears the refusal, so the one expected after the smaller stroke can only come
	// from that stroke.
	erasing.undo();
	expect(refusal.value).toBeUndefined();
	await paint(0.1);
	expect(refusal.value).toBe(appStrings.hardToFill);
	await session.close();
});

test("leaves the sign whose letters were painted over", async () => {
	const canvas = new OffscreenCanvas(900, 600);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = "#567";
	context.fillRect(0, 0, 900, 600);
	context.fillStyle = "#c22";
	context.fillRect(150, 220, 600, 160);
	context.fillStyle = "#fff";
	context.font = "bold 80px sans-serif";
	context.textAlign = "center";
	context.fillText("No parking", 450, 325);
	const photo = new File([await canvas.convertToBlob()], "a.png");
	const session = await PhotoSession.open(await createPhotoProject(photo));
	session.toolbox.toggle(textEraser);
	const mask = new Mask(session.size.value);
	// With true, erase() first looks for letters below what was painted, and narrows the mask down
	// to them.
	const erasing = new Erasing(session, mask, true);
	// The tool has selected all letters by itself.
	const letters = new Uint8Array(18 * 12);
	// Each cell stands for 50 pixels. Row 5 and columns 5 to 12 cover x 250 to 650 and y 250 to
	// 300, which lies within the sign.
	letters.fill(255, 5 * 18 + 5, 5 * 18 + 13);
	mask.offer({ width: 18, height: 12, alpha: letters });
	// The corners, (108, 192) to (792, 408) in pixels, lie outside the sign, which spans (150,
	// 220) to (750, 380). If the mask were taken as painted, the whole sign would go.
	mask.begin("lasso", { x: 0.12, y: 0.32 }, 0.1);
	for (const [x, y] of [
		[0.88, 0.32],
		[0.88, 0.68],
		[0.12, 0.68],
	] as const)
		mask.extend({ x, y });
	mask.end();
	await erasing.erase("Text Eraser");
	const { patch } = erasing.erased.value.at(-1) as { patch: Patch };
	const left = await session.picture({
		looks: [],
		retouch: [{ kind: "patch", ...patch }],
	});
	const seen = readableCanvas({ width: 900, height: 600 }).context;
	seen.drawImage(left, 0, 0, 900, 600);
	// Starts 10 pixels inside the sign on each side, so that its edge against the wall does not
	// count.
	const { data } = seen.getImageData(160, 230, 580, 140);
	// Every fourth byte is red. The sign has 204 (0xcc), and 174 to 234 passes; white letters with
	// 255 or the wall with 85 would be found here.
	const others = data.filter(
		(value, at) => at % 4 === 0 && Math.abs(value - 0xcc) > 30,
	);
	expect(others).toHaveLength(0);
	await session.close();
});
