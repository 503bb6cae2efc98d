/*
 * Notes a take for two projects in a real browser, then deletes one project's folder and checks
 * that its notes go while the other's stay.
 */
import { expect, test } from "vitest";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteProjectFolder } from "../folders/projectFolders.ts";
import { noteTake, readNotedTake } from "./notedTake.ts";

test("of a take that nobody has ended, nothing stays once its project was deleted", async () => {
	await loadLocalFiles();
	await writeLocalFile("projects/2/config.json", "{}");
	const take = { label: "Take.wav", startSec: 1, trimStartSec: 0 };
	const samples = [Float32Array.of(0.5, -1)];
	const read = () =>
		Promise.all(["projects/1/", "projects/2/"].map(readNotedTake));
	const stops = ["projects/1/", "projects/2/"].map((folder) =>
		noteTake(folder, () => ({ ...take, samples, sampleRate: 48000 })),
	);
	await expect
		.poll(async () => (await read()).every(Boolean), { timeout: 10_000 })
		.toBe(true);
	// The timers have to end before the folder goes, or a later tick could note another piece for
	// it.
	for (const stop of stops) stop();
	await deleteProjectFolder("projects/2/");
	expect(await read()).toEqual([expect.objectContaining(take), undefined]);
});
