import { deleteDB } from "idb";
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { loadPreferences } from "../../platform/preferences/preferenceTable.ts";
import { debugSettings } from "../../platform/preferences/stores.ts";
import {
	configureRemoteConfig,
	followRemoteConfig,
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
	expect(remoteConfigInt("signup_free_credits")).toBe(0);
	serverAnswers({
		signup_free_credits: 6,
		is_crop: "yes",
		ourAppsUrl: "server",
	});
	expect(await configureRemoteConfig()).toBe(true);
	expect(remoteConfigInt("signup_free_credits")).toBe(6);
	expect(getRemoteConfigString("ourAppsUrl")).toBe("server");
	expect(getRemoteConfigString("nowhere" as "ourAppsUrl")).toBe("null");
	// A value of the wrong type is passed over, wherever it stands.
	expect(remoteConfigBool("is_crop")).toBe(true);
	await debugSettings.setMapPreference("remoteConfigOverrides", {
		signup_free_credits: 9,
		face_blur: "no",
	});
	expect(remoteConfigInt("signup_free_credits")).toBe(9);
	expect(remoteConfigBool("face_blur")).toBe(true);
});

test("without an answer the last one holds", async () => {
	await debugSettings.removePreference("remoteConfigOverrides");
	serverAnswers({ signup_free_credits: 7 });
	await configureRemoteConfig();
	serverAnswers({}, 503);
	expect(await configureRemoteConfig()).toBe(false);
	expect(remoteConfigConfigured.value).toBe(false);
	expect(remoteConfigInt("signup_free_credits")).toBe(7);
});

test("a start without a connection hears the answer once there is one", async () => {
	serverAnswers({}, 503);
	await followRemoteConfig();
	serverAnswers({ signup_free_credits: 8 });
	dispatchEvent(new Event("online"));
	await expect.poll(() => remoteConfigInt("signup_free_credits")).toBe(8);
	expect(remoteConfigConfigured.value).toBe(true);
});
