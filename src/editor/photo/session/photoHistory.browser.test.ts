import { beforeAll, expect, test } from "vitest";
import { adjustmentsOf } from "../../../../engine/render/adjustments.ts";
import { DiskFullError } from "../../../platform/files/fileErrors.ts";
import {
	loadLocalFiles,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { createPhotoProject } from "./createPhotoProject.testing.ts";
import { PhotoHistory } from "./photoHistory.ts";

beforeAll(loadLocalFiles);

test("steps that found no room are written in their order once there is some", async () => {
	const canvas = new OffscreenCanvas(8, 8);
	canvas.getContext("2d")?.fillRect(0, 0, 8, 8);
	const photo = new File([await canvas.convertToBlob()], "photo.png");
	const folder = await createPhotoProject(photo);
	let isFull = true;
	const noted: string[] = [];
	const history = await PhotoHistory.read(folder, async (_, path) => {
		if (isFull) throw new DiskFullError(new Error("full"));
		noted.push(path.slice(path.lastIndexOf("/") + 1));
	});
	history.add("filters", { looks: [] });
	history.add("tune", { looks: [] });
	await expect.poll(() => history.saveError.value).toBeDefined();
	await history.whenStored();
	expect(history.saveError.value).toBeDefined();
	isFull = false;
	await expect.poll(() => history.saveError.value).toBeUndefined();
	expect(noted).toEqual(["1_edit.json", "2_edit.json"]);
	await history.close();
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
	const history = await PhotoHistory.read(folder, async () => {});
	const values = adjustmentsOf({ brightness: 50 }, 1) as never;
	const looks = [{ kind: "adjust", values } as const];
	history.add("tune", { looks });
	history.add("tune", { looks });
	const save = (name: string) =>
		history.export(`${folder}${name}.jpg`, { type: "image/jpeg" }, size);
	await Promise.all([save("first"), save("second")]);
	await history.whenStored();
	const colors = ["first.jpg", "second.jpg"].map((name) => folder + name);
	const [first, second, stored] = await Promise.all(
		[...colors, history.pathOf(2)].map(colorInCorner),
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
