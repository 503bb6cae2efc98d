import { beforeAll, expect, test } from "vitest";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { Mask } from "../../../mask/mask.ts";
import { createPhotoProject } from "../../session/createPhotoProject.testing.ts";
import { PhotoSession } from "../../session/photoSession.ts";
import { eraser } from "./eraser.tsx";
import { Erasing } from "./erasing.ts";

beforeAll(loadLocalFiles);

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
		expect(mask.isEmpty.value).toBe(true);
	}
	expect(spots.map((spot) => erasing.isErased(spot))).toEqual([true, true]);
	erasing.undo();
	erasing.undo();
	expect(erasing.canUndo.value).toBe(false);
	erasing.redo();
	expect(spots.map((spot) => erasing.isErased(spot))).toEqual([true, false]);

	session.toolbox.keep();
	await expect.poll(() => session.canUndo.value).toBe(true);
	expect(await savedSpots(session)).toEqual([false, true]);
	await session.close();
});

test.each([
	["a moment later", true],
	["at once", false],
])("✓ lets what is still selected go: %s", async (_, waits) => {
	const folder = await createPhotoProject(await spottedPhoto());
	const session = await PhotoSession.open(folder);
	session.toolbox.toggle(eraser);
	const mask = new Mask(session.size.value);
	const erasing = new Erasing(session, mask);
	session.toolbox.beforeKeep = () => erasing.fillSelected("Eraser");
	mask.begin("brush", { x: 0.25, y: 0.5 }, 0.1);
	mask.end();
	if (waits)
		await expect.poll(() => session.toolbox.isChanged.value).toBe(true);
	await session.toolbox.finish();
	await expect.poll(() => session.canUndo.value).toBe(true);
	expect(await savedSpots(session)).toEqual([false, true]);
	await session.close();
});
