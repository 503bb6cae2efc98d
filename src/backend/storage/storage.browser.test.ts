import { afterEach, beforeAll, expect, test, vi } from "vitest";
import {
	deleteLocalFile,
	localFileExists,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { buildAssetIndex } from "./assetIndex.ts";
import { cloudStorage, connectCloudStorage } from "./cloudStorage.ts";
import { connectMemoryCloud, signIn } from "./memoryCloud.testing.ts";
import {
	copyAppFile,
	loadAssetBytes,
	mediaSourceExists,
	readAppFileString,
	readJsonFile,
	storageFileExists,
	writeAppFileBytes,
} from "./storageFiles.ts";

const offline = cloudStorage();

const asset = "packages/gui_editor/assets/test/demo 1.json";

// The app ships one file.
beforeAll(() => {
	const fetchNow = window.fetch;
	vi.spyOn(window, "fetch").mockImplementation(async (address, options) => {
		if (address === "/asset-index.json")
			return Response.json({ [asset]: [10, "v1"] });
		if (address === `/${asset.replace(" ", "%20")}?v1`)
			return Response.json({ demo: 1 });
		return fetchNow(address, options);
	});
});

afterEach(async () => {
	connectCloudStorage(offline);
	for (const folder of ["projects/1", "projects/2", "profiles"])
		await deleteLocalFolder(folder);
});

test("a path's rule decides where a file is written", async () => {
	const cases = [
		// path, signed in, on the device, in the cloud
		["projects/1/a.json", true, true, false],
		["profiles/your_filters.json", false, true, false],
		["profiles/your_filters.json", true, true, true],
		["remote/0_out.png", true, false, true],
		["tpl_jobs/1/job.json", true, false, true],
		["assets/demo.json", true, true, false],
	] as const;
	for (const [path, signedIn, onDevice, inCloud] of cases) {
		const cloud = connectMemoryCloud();
		signIn("ann", !signedIn);
		await writeAppFileBytes(`/data/${path}`, "text");
		await expect
			.poll(() => [path, localFileExists(path), cloud.has(path)])
			.toEqual([path, onDevice, inCloud]);
		expect(await storageFileExists(path)).toBe(true);
		expect(await readAppFileString(path)).toBe("text");
		if (onDevice) await deleteLocalFile(path);
	}
});

test("without a connection, the device's files work and the cloud's say why not", async () => {
	expect(await storageFileExists("assets/models/unknown.onnx")).toBe(false);
	await expect(storageFileExists("remote/0_out.png")).rejects.toThrow(
		"no connection",
	);
	await expect(writeAppFileBytes("remote/a.png", "")).rejects.toThrow(
		"no connection",
	);
	await expect(loadAssetBytes("projects/1/none.mp4")).rejects.toThrow(
		"File not found: projects/1/none.mp4",
	);
	await expect(writeAppFileBytes("projects/../x", "")).rejects.toThrow(
		"Refused path",
	);
});

test("what another device of the user stored is found, and kept here", async () => {
	const cloud = connectMemoryCloud();
	signIn("ann");
	const path = "profiles/your_filters.json";
	cloud.set(path, new File(["[]"], path));
	expect(await readJsonFile(path)).toEqual([]);
	connectCloudStorage(offline);
	expect(await readJsonFile(path)).toEqual([]);
});

test("a shipped file is read like any other, and a local copy comes first", async () => {
	await buildAssetIndex();
	expect(mediaSourceExists(asset)).toBe(true);
	expect(await readJsonFile(asset)).toEqual({ demo: 1 });
	await copyAppFile(asset, "projects/1/demo.json");
	expect(await readJsonFile("projects/1/demo.json")).toEqual({ demo: 1 });
	await writeLocalFile(asset, '{"demo":2}');
	expect(await readJsonFile(asset)).toEqual({ demo: 2 });
	await deleteLocalFile(asset);
});

test("readers of one file share the work, and a failure is not kept", async () => {
	const path = "projects/1/late.json";
	const [first, second] = [loadAssetBytes(path), loadAssetBytes(path)];
	expect(second).toBe(first);
	await expect(first).rejects.toThrow("File not found");
	await writeAppFileBytes(path, new Uint8Array([0xff, 0xfe]));
	expect(await loadAssetBytes(path)).toHaveLength(2);
	await expect(readAppFileString(path)).rejects.toThrow();
});
