import { deleteDB } from "idb";
import { beforeAll, expect, test, vi } from "vitest";
import { PreferenceStore } from "./preferenceStore.ts";
import { loadPreferences, preferenceTable } from "./preferenceTable.ts";

/** The same module a second time: it shares nothing but the browser, as another tab does. */
async function openOtherTab(): Promise<typeof preferenceTable> {
	const module = `./preferenceTable.ts?tab=${crypto.randomUUID()}`;
	const tab = await import(/* @vite-ignore */ module);
	await tab.loadPreferences();
	return tab.preferenceTable;
}

beforeAll(async () => {
	await deleteDB("preferences");
	await loadPreferences();
});

test("settings of every type come back as they were, also in a later run", async () => {
	const store = new PreferenceStore("test");
	const date = new Date(2026, 0, 2, 3, 4, 5, 6);
	await Promise.all([
		store.setStringPreference("text", "ä"),
		store.setBoolPreference("flag", false),
		store.setIntPreference("count", 3.9),
		store.setDateTimePreference("date", date),
		store.setMapPreference("map", { items: [1, "two"] }),
	]);
	expect(store.getBoolPreference("flag", true)).toBe(false);
	expect(store.getIntPreference("count")).toBe(3);
	const later = await openOtherTab();
	expect(later.get("test_text")).toBe("ä");
	expect(later.get("test_date")).toEqual(date);
	expect(later.get("test_map")).toEqual({ items: [1, "two"] });

	// Another type than asked for is no answer.
	expect(store.getStringPreference("flag")).toBeUndefined();
	expect(store.getBoolPreference("text", true)).toBe(true);
	expect(store.getIntPreference("never written")).toBe(0);
	for (const empty of [undefined, "", "null"]) {
		await store.setOrRemovePreference("text", "Null");
		expect(store.getStringPreference("text")).toBe("Null");
		await store.setOrRemovePreference("text", empty);
		expect(store.getStringPreference("text")).toBeUndefined();
	}
});

test("two tabs that write the same settings lose nothing and agree in the end", async () => {
	const store = new PreferenceStore("shared");
	const other = await openOtherTab();
	const add = (stored: unknown) => ((stored as number | undefined) ?? 0) + 1;
	const writes = Array.from({ length: 50 }, (_, i) => [
		store.incrementCounter("count"),
		other.update("shared_count", add),
		store.updateMapPreference("map", (map) => ({ ...map, [`here${i}`]: i })),
		other.update("shared_map", (map) => ({
			...(map as object),
			[`there${i}`]: i,
		})),
		store.setStringPreference("last", `here${i}`),
		other.update("shared_last", () => `there${i}`),
	]);
	await Promise.all(writes.flat());
	const third = await openOtherTab();
	expect(third.get("shared_count")).toBe(100);
	expect(Object.keys(third.get("shared_map") ?? {})).toHaveLength(100);
	for (const tab of [preferenceTable, other])
		for (const name of ["shared_count", "shared_last", "shared_map"])
			await expect.poll(() => tab.get(name)).toEqual(third.get(name));
});

test("a change in another tab is told here", async () => {
	const store = new PreferenceStore("told");
	const other = await openOtherTab();
	const told = new Promise<void>((done) => {
		store.listen(() => {
			if (store.getBoolPreference("isDarkMode")) done();
		});
	});
	await other.update("told_isDarkMode", () => true);
	await told;
});

test("without room, a setting holds until the page goes, and what must not be lost fails for whoever waits", async () => {
	const store = new PreferenceStore("full");
	const noRoom = vi
		.spyOn(IDBObjectStore.prototype, "put")
		.mockImplementation(() => {
			throw new DOMException("", "QuotaExceededError");
		});
	await store.setBoolPreference("setting", true);
	expect(store.getBoolPreference("setting")).toBe(true);
	void store.setMapEntry("map", "noted", 1);
	await expect(store.setMapEntry("map", "wanted", 1)).rejects.toThrow();
	expect(store.getMapPreference("map")).toBeUndefined();
	noRoom.mockRestore();
	const later = await openOtherTab();
	expect(later.get("full_setting")).toBeUndefined();
});
