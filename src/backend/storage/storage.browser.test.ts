import { afterEach, beforeAll, expect, test, vi } from "vitest";
import {
	deleteLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { buildAssetIndex } from "./assetIndex.ts";
import {
	loadAssetBytes,
	mediaSourceExists,
	readAppFileString,
	readJsonFile,
} from "./storageFiles.ts";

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

afterEach(() => deleteLocalFolder("projects/1"));

test("a shipped file is read like any other, and a local copy comes first", async () => {
	await buildAssetIndex();
	expect(mediaSourceExists(asset)).toBe(true);
	expect(await readJsonFile(asset)).toEqual({ demo: 1 });
	await writeLocalFile(asset, '{"demo":2}');
	expect(await readJsonFile(`/data/${asset}`)).toEqual({ demo: 2 });
	await deleteLocalFile(asset);
});

test("readers of one file share the work, and a failure is not kept", async () => {
	const path = "projects/1/late.json";
	const [first, second] = [loadAssetBytes(path), loadAssetBytes(path)];
	expect(second).toBe(first);
	await expect(first).rejects.toThrow("File not found: projects/1/late.json");
	await writeLocalFile(path, new Uint8Array([0xff, 0xfe]));
	expect(await loadAssetBytes(path)).toHaveLength(2);
	await expect(readAppFileString(path)).rejects.toThrow();
});
