import { beforeAll, expect, test } from "vitest";
import { DiskFullError } from "../../../platform/files/fileErrors.ts";
import { loadLocalFiles } from "../../../platform/files/localFiles.ts";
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
