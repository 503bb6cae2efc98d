import { deleteDB } from "idb";
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { loadPreferences } from "../../platform/preferences/preferenceTable.ts";
import { debugSettings } from "../../platform/preferences/stores.ts";
import {
	configureRemoteConfig,
	getRemoteConfigString,
	remoteConfigBool,
	remoteConfigConfigured,
	remoteConfigInt,
} from "./remoteConfig.ts";

beforeAll(async () => {
	await deleteDB("preferences");
	await loadPreferences();
});

afterEach(() => {
	vi.unstubAllGlobals();
});

function serverAnswers(values: object, status = 200) {
	vi.stubGlobal("fetch", async () => Response.json(values, { status }));
}

test("a developer's value wins over the server's, which wins over the default", async () => {
	expect(remoteConfigInt("max_face_limit")).toBe(4);
	serverAnswers({ max_face_limit: 6, is_crop: "yes", unknown: "server" });
	expect(await configureRemoteConfig()).toBe(true);
	expect(remoteConfigInt("max_face_limit")).toBe(6);
	expect(getRemoteConfigString("unknown")).toBe("server");
	expect(getRemoteConfigString("nowhere")).toBe("null");
	// A value of the wrong type is passed over, wherever it stands.
	expect(remoteConfigBool("is_crop")).toBe(true);
	await debugSettings.setMapPreference("remoteConfigOverrides", {
		max_face_limit: 9,
		is_glasses: "no",
	});
	expect(remoteConfigInt("max_face_limit")).toBe(9);
	expect(remoteConfigBool("is_glasses")).toBe(true);
});

test("without an answer the last one holds", async () => {
	await debugSettings.removePreference("remoteConfigOverrides");
	serverAnswers({ max_face_limit: 7 });
	await configureRemoteConfig();
	serverAnswers({}, 503);
	expect(await configureRemoteConfig()).toBe(false);
	expect(remoteConfigConfigured.value).toBe(false);
	expect(remoteConfigInt("max_face_limit")).toBe(7);
});
