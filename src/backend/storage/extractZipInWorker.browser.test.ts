import { zipSync } from "fflate";
import { afterEach, expect, test } from "vitest";
import {
	deleteLocalFolder,
	listLocalFiles,
} from "../../platform/files/localFolders.ts";
import { extractZipInWorker } from "./extractZipInWorker.ts";
import { readAppFileString, writeAppFileBytes } from "./storageFiles.ts";

afterEach(() => deleteLocalFolder("downloads"));

const text = (value: string) => new TextEncoder().encode(value);

test("an archive is unpacked, or refused as a whole", async () => {
	const long = "variation ".repeat(100_000);
	const cases: [string, Record<string, Uint8Array>, number][] = [
		["good", { "1.png": text(long), "more/": text(""), "more/2": text("") }, 2],
		["leaves the folder", { "1.png": text(""), "../../a": text("") }, 0],
		[
			"too many files",
			Object.fromEntries(
				Array.from({ length: 201 }, (_, at) => [`${at}`, text("")]),
			),
			0,
		],
	];
	for (const [name, entries, unpacked] of cases) {
		await writeAppFileBytes(
			"tests/a.zip",
			zipSync(entries) as Uint8Array<ArrayBuffer>,
		);
		expect([name, await extractZipInWorker("tests/a.zip")]).toEqual([
			name,
			unpacked > 0,
		]);
		expect(listLocalFiles("downloads")).toHaveLength(unpacked);
		if (unpacked) expect(await readAppFileString("downloads/1.png")).toBe(long);
		await deleteLocalFolder("downloads");
	}
	expect(await extractZipInWorker("tests/none.zip")).toBe(false);
	await writeAppFileBytes("tests/a.zip", "no archive");
	expect(await extractZipInWorker("tests/a.zip")).toBe(false);
});

test("an archive that unpacks to more than it says is cut to what it says", async () => {
	const archive = zipSync({ "1.png": new Uint8Array(50_000_000) });
	const view = new DataView(archive.buffer);
	for (let at = 0; at < archive.length - 4; at++)
		if (view.getUint32(at, true) === 0x02014b50)
			view.setUint32(at + 24, 1000, true);
	await writeAppFileBytes("tests/a.zip", archive as Uint8Array<ArrayBuffer>);
	await extractZipInWorker("tests/a.zip");
	const sizes = await Promise.all(
		listLocalFiles("downloads").map(
			async (path) => (await readAppFileString(path)).length,
		),
	);
	expect(Math.max(0, ...sizes)).toBeLessThanOrEqual(1000);
});
