/*
 * Holds `RemoteConfig` to its handling of the operator's file: broken content changes nothing for
 * the apps and is reported once by each instance that meets it. A case starts in an empty folder
 * of its own, `write` plays the operator there, and two instances on the same folder play the
 * server before and after a restart.
 */
import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { RemoteConfig } from "./remoteConfig.ts";
import { readSettings } from "./settings.ts";

let folder = "";
const told = vi.spyOn(console, "error");

beforeEach(async () => {
	folder = await mkdtemp(join(tmpdir(), "klipora-config-"));
	// Forgets the calls of the case before, as the tests below count them exactly.
	told.mockReset().mockImplementation(() => {});
});

afterEach(() => rm(folder, { recursive: true }));

const write = (text: string) =>
	writeFile(join(folder, "remote-config.json"), text);

test.each([
	['{\n\t"is_crop": tru,\n\t"motion": true\n}', 'line 2: .*"is_crop"'],
	['{\n\t"is_crop": true\n\t"motion": true\n}', 'line 3: .*"motion"'],
	['{\n\t"is_crop": true,\n\t"motion": true', 'line 3: .*"motion"'],
	['{\n\t"motion": true,\n\n\t"is_crop": "no"\n}', 'line 4: "is_crop"'],
	['{\n\t"motion": true,\n\t"is_corp": false\n}', 'line 3: "is_corp"'],
	['{\n\t"appMinVersion": "99.0"\n}', 'line 2: "appMinVersion"'],
	['{ "appMinVersion": "newest" }', 'line 1: "appMinVersion" must be like'],
	['{ "ourAppsUrl": "javascript:1" }', '"ourAppsUrl" must be an address'],
	['{\n"is_crop": true,\n"is_crop": false\n}', 'line 3: "is_crop" .*twice'],
	['{ "is_google_signin": true }', '"is_google_signin" follows'],
	["[]", "line 1"],
	['{"a":'.repeat(5000), "left aside"],
	["", "line 1"],
])(
	"%j leaves the last good file in force, and is told once",
	async (text, mistake) => {
		const settings = readSettings({ DATA_FOLDER: folder, FREE_CREDITS: "7" });
		const config = new RemoteConfig(settings);
		const own = { is_google_signin: false, signup_free_credits: 7 };
		expect(await config.read()).toMatchObject(own);
		await write('{ "is_crop": false }');
		expect(await config.read()).toMatchObject({ ...own, is_crop: false });

		await write(text);
		for (let request = 0; request < 3; request++)
			expect(await config.read()).toMatchObject({ ...own, is_crop: false });
		expect(told.mock.calls).toEqual([[expect.stringMatching(mistake)]]);

		// So it is when the server starts anew.
		const next = new RemoteConfig(settings);
		// This instance has never read the good file itself, so what was in force must outlive the
		// instance that read it.
		expect(await next.read()).toMatchObject({ ...own, is_crop: false });
		expect(told).toHaveBeenCalledTimes(2);

		// A byte order mark before the text must not count as a mistake.
		await write('\uFEFF{ "is_crop": true }');
		expect(await config.read()).toMatchObject({ is_crop: true });
		await rm(join(folder, "remote-config.json"));
		// A deleted file isn't a mistake: the wishes are empty again, the last good ones don't
		// stay, and nothing more is told.
		expect(await next.read()).not.toHaveProperty("is_crop");
		expect(told).toHaveBeenCalledTimes(2);
	},
);
