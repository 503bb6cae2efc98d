import { beforeAll, expect, test } from "vitest";
import { readableCanvas } from "../../../../engine/media/readableCanvas.ts";
import { wholePhoto } from "../../../../engine/photo/photoEdit.ts";
import { adjustmentsOf } from "../../../../engine/render/adjustments.ts";
import { DiskFullError } from "../../../platform/files/fileErrors.ts";
import {
	listLocalFiles,
	loadLocalFiles,
	localFileExists,
	localFileInfo,
	openLocalFile,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { noteSteps } from "../../../project/history/notedSteps.ts";
import { createPhotoProject } from "./createPhotoProject.testing.ts";
import { layerImagePath, readSteps } from "./editSteps.ts";
import { findOldPictures, giveUpOldPictures } from "./oldPictures.ts";
import { PhotoHistory } from "./photoHistory.ts";

beforeAll(loadLocalFiles);

async function smallProject(): Promise<string> {
	const canvas = new OffscreenCanvas(8, 8);
	canvas.getContext("2d")?.fillRect(0, 0, 8, 8);
	const photo = new File([await canvas.convertToBlob()], "photo.png");
	return createPhotoProject(photo);
}

test("a step that was given up never comes back, whether or not its picture was stored", async () => {
	const folder = await smallProject();
	const history = await PhotoHistory.read(folder);
	history.add("filters", { looks: [] });
	history.add("tune", { looks: [] });
	await history.whenStored();
	history.giveUp(2);
	expect(history.canRedo.value).toBe(false);
	history.add("tune", { looks: [] });
	history.giveUp(2);
	await history.close();
	const { steps, current } = await readSteps(folder);
	expect(steps.map(({ appState }) => appState)).toEqual([undefined, "filters"]);
	expect(current).toBe(1);
});

test("where words lie is known after the photo was closed and cropped", async () => {
	const folder = await smallProject();
	const box = { x: 4, y: 4, width: 4, height: 2, rotation: 0 };
	const look = { color: "#ffffff" };
	const words = { text: "Hi", fontPath: "", fallbackFonts: [], look, ...box };
	const texts = { width: 8, height: 8, items: [words] };
	const history = await PhotoHistory.read(folder);
	history.add("addText", { looks: [], texts });
	await history.close();
	const again = await PhotoHistory.read(folder);
	expect(again.wordPlaces).toEqual([
		{ left: 0.25, right: 0.75, top: 0.375, bottom: 0.625 },
	]);
	const upper = { ...wholePhoto, cropBottom: 0.5, quarterTurns: 1 } as const;
	again.add("cropRotate", { looks: [], shape: upper });
	expect(again.wordPlaces).toEqual([
		{ left: -0.25, right: 0.25, top: 0.25, bottom: 0.75 },
	]);
	again.add("cropRotate", {
		looks: [],
		shape: { ...wholePhoto, cropLeft: 0.5 },
	});
	expect(again.wordPlaces).toEqual([]);
	await again.close();
});

test("a closed photo keeps what draws its steps again, and no pictures of them", async () => {
	const { canvas, context } = readableCanvas({ width: 600, height: 400 });
	// Such as a camera sees, which a step's picture takes much room for.
	const noise = context.getImageData(0, 0, 600, 400);
	crypto.getRandomValues(noise.data.subarray(0, 65_536));
	for (let at = 0; at < noise.data.length; at++)
		noise.data[at] = at % 4 === 3 ? 255 : (noise.data[at % 65_536] as number);
	context.putImageData(noise, 0, 0);
	const camera = await canvas.convertToBlob({ type: "image/jpeg" });
	const folder = await createPhotoProject(new File([camera], "photo.jpg"));
	const values = adjustmentsOf({ brightness: -50 }, 1) as never;
	const looks = [{ kind: "adjust", values } as const];
	const shape = { ...wholePhoto, cropLeft: 0.5 };
	let history = await PhotoHistory.read(folder);
	history.add("tune", { looks });
	history.add("cropRotate", { looks: [], shape });
	history.add("tune", { looks });
	const size = { width: 300, height: 400 };
	const finished = await history.finish(size);
	await history.whenStored();
	const before = await pixelsOf(history.pathOf(3));
	await history.close();
	const sizeOf = (path: string) => localFileInfo(path)?.size ?? 0;
	const all = listLocalFiles(folder).reduce(
		(sum, path) => sum + sizeOf(path),
		0,
	);
	expect(all).toBeLessThan(camera.size + 3 * sizeOf(finished));

	history = await PhotoHistory.read(folder);
	expect([history.current, history.canUndo.value]).toEqual([3, true]);
	history.storePictures();
	await history.whenStored();
	expect(await pixelsOf(history.pathOf(3))).toEqual(before);
	history.goTo(1);
	await history.whenDrawn();
	const { width } = await createImageBitmap(
		await openLocalFile(history.pathOf(1)),
	);
	expect(width).toBe(600);
	await history.close();
});

test("of photos that an earlier version has edited, how they are shown stays when their steps make room", async () => {
	const folder = await smallProject();
	const colors = ["#000", "#f00", "#0f0", "#00f"];
	for (const [number, color] of colors.entries()) {
		const { canvas, context } = readableCanvas({ width: 8, height: 8 });
		context.fillStyle = color;
		context.fillRect(0, 0, 8, 8);
		const path = layerImagePath(folder, number);
		await writeLocalFile(path, await canvas.convertToBlob());
	}
	await noteSteps(folder, { shown: 2 });
	const old = (await findOldPictures()).get(folder);
	expect(old).toEqual([1, 3].map((number) => layerImagePath(folder, number)));
	await giveUpOldPictures([folder]);
	const history = await PhotoHistory.read(folder);
	expect([history.current, history.canRedo.value]).toEqual([1, false]);
	history.storePictures();
	await history.whenStored();
	expect([...(await pixelsOf(history.pathOf(1))).slice(0, 3)]).toEqual([
		0, 255, 0,
	]);
	await history.close();
	expect((await findOldPictures()).has(folder)).toBe(false);
});

async function pixelsOf(path: string): Promise<Uint8ClampedArray> {
	const picture = await createImageBitmap(await openLocalFile(path));
	const { context } = readableCanvas(picture);
	context.drawImage(picture, 0, 0);
	return context.getImageData(0, 0, picture.width, picture.height).data;
}

test("steps that found no room are noted once there is some, and survive", async () => {
	const folder = await smallProject();
	let isFull = true;
	const history = await PhotoHistory.read(folder, async (...change) => {
		if (isFull) throw new DiskFullError(new Error("full"));
		await noteSteps(...change);
	});
	history.leavePictures();
	history.add("filters", { looks: [] });
	history.add("tune", { looks: [] });
	await expect.poll(() => history.saveError.value).toBeDefined();
	await history.whenStored();
	expect(history.saveError.value).toBeDefined();
	isFull = false;
	await expect.poll(() => history.saveError.value).toBeUndefined();
	await history.close();
	const { steps, current } = await readSteps(folder);
	expect(steps.map(({ appState }) => appState)).toEqual([
		...[undefined, "filters", "tune"],
	]);
	expect(current).toBe(2);
});

test("a large photo is saved while its steps are being stored, and both come whole", async () => {
	const size = { width: 5200, height: 4000 };
	const canvas = new OffscreenCanvas(size.width, size.height);
	const context = canvas.getContext("2d");
	if (!context) throw new Error("No canvas to draw on");
	context.fillStyle = "#404040";
	context.fillRect(0, 0, size.width, size.height);
	const photo = new File([await canvas.convertToBlob()], "photo.png");
	const folder = await createPhotoProject(photo);
	const history = await PhotoHistory.read(folder);
	const values = adjustmentsOf({ brightness: 50 }, 1) as never;
	const looks = [{ kind: "adjust", values } as const];
	history.add("tune", { looks });
	history.add("tune", { looks });
	const isNext = () => localFileExists(layerImagePath(folder, 1));
	await expect.poll(isNext, { timeout: 90_000 }).toBe(true);
	const saved = await Promise.all([history.finish(size), history.finish(size)]);
	// Nobody has waited for the step's own picture.
	expect(history.unstoredEdit(2)).toBeDefined();
	await history.whenStored();
	const [first, second, stored] = await Promise.all(
		[...saved, history.pathOf(2)].map(colorInCorner),
	);
	expect(first).toBeGreaterThan(0x60);
	expect(second).toBe(first);
	expect(Math.abs(Number(stored) - Number(first))).toBeLessThan(3);
	await history.close();
});

async function colorInCorner(path: string): Promise<number | undefined> {
	const image = await createImageBitmap(await openLocalFile(path));
	const context = new OffscreenCanvas(1, 1).getContext("2d");
	context?.drawImage(image, 1 - image.width, 1 - image.height);
	image.close();
	return context?.getImageData(0, 0, 1, 1).data[0];
}
