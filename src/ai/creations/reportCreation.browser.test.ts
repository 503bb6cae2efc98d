/*
 * Runs reportCreation on a photo and on a film made here, then reads back the body given to fetch.
 * Each report has to name its path and carry a picture that can be decoded.
 */
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { makeVideo } from "../../../engine/media/testVideo.ts";
import { setActiveCompositorEngine } from "../../native/compositorEngine.ts";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { loadPreferences } from "../../platform/preferences/preferenceTable.ts";
import { reportCreation } from "./reportCreation.ts";

beforeAll(() => Promise.all([loadPreferences(), loadLocalFiles()]), 300_000);
afterEach(() => vi.restoreAllMocks());

setActiveCompositorEngine();

test("the operator sees what is reported, a photo as well as a film", async () => {
	const canvas = new OffscreenCanvas(800, 1200);
	canvas.getContext("2d")?.fillRect(0, 0, 800, 600);
	await writeLocalFile("projects/edit/1.png", await canvas.convertToBlob());
	await writeLocalFile("projects/edit/2.mp4", await makeVideo({ seconds: 1 }));
	// The spy only watches: with no implementation given, the calls still go through to fetch.
	const asked = vi.spyOn(window, "fetch");
	for (const path of ["projects/edit/1.png", "projects/edit/2.mp4"]) {
		await reportCreation(path);
		const [, sent] = asked.mock.lastCall ?? [];
		const { image_path, picture } = JSON.parse(`${sent?.body}`);
		expect(image_path).toBe(path);
		// Undoes the encoding in smallPicture: one character for each byte.
		const bytes = Uint8Array.from(atob(picture), (byte) => byte.charCodeAt(0));
		const seen = await createImageBitmap(new Blob([bytes]));
		expect(seen.width, path).toBeGreaterThan(30);
		// The photo is 800 pixels wide, so it passes only if it was scaled down.
		expect(seen.width).toBeLessThanOrEqual(320);
	}
});
