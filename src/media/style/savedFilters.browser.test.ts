/*
 * Tests the saved wishes against a real local file. Each `startAgain` number loads a separate copy
 * of the module with an empty list in memory, so whatever a later copy knows must come from the
 * file.
 */
import { beforeAll, expect, test } from "vitest";
import {
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";

const path = "profiles/your_filters.json";

beforeAll(loadLocalFiles);

/** As after so many starts of the app. */
const startAgain = (
	starts: number,
): Promise<typeof import("./savedFilters.ts")> =>
	import(/* @vite-ignore */ `./savedFilters.ts?start=${starts}`);

test("what somebody has asked for is theirs again the next day, once", async () => {
	// An entry without name, prompt and date can't be read as a wish.
	await writeLocalFile(path, '[{"id": "1"}]');
	const first = await startAgain(1);
	// What can't be read is no reason to keep nothing from then on, and may be read one day.
	expect(await first.loadSavedFilters()).toEqual([]);
	// 31 characters, one more than a name may have, so the name is cut to 30 and gets an ellipsis.
	const long = "Let it snow on everybody there!";
	// Two of the four are kept: the third equals the first once that is trimmed, and the last is
	// blank.
	for (const prompt of [" Paint it blue ", long, "Paint it blue", "  "])
		await first.saveFilterFromPrompt(prompt);

	const next = await startAgain(2);
	const loaded = await next.loadSavedFilters();
	expect(loaded.map(({ name, prompt }) => [name, prompt])).toEqual([
		["Paint it blue", "Paint it blue"],
		["Let it snow on everybody there…", long],
	]);
	// The unreadable entry is still in the file, ahead of the two new ones.
	const stored = JSON.parse(await (await openLocalFile(path)).text());
	expect(stored.map(Object.keys)).toEqual([
		["id"],
		...Array(2).fill(["id", "name", "prompt", "createdAt"]),
	]);

	// Cuts into the last entry, as if writing had stopped midway. That wish is lost, but the one
	// before it survives.
	await writeLocalFile(path, JSON.stringify(stored).slice(0, -9));
	await next.saveFilterFromPrompt("Green");
	const names = (await next.loadSavedFilters()).map(({ name }) => name);
	expect(names).toEqual(["Paint it blue", "Green"]);

	// An order that somebody has paid for does not fail by it.
	await writeLocalFile(path, '{"version": 2}');
	// An object is no list, so saving throws before anything is written; `keepWish` only logs it.
	await next.keepWish("Anything");
	expect(await (await openLocalFile(path)).text()).toBe('{"version": 2}');
});

test("who signs in meanwhile finds their own wishes, and loses none of them", async () => {
	const { loadSavedFilters, saveFilterFromPrompt } = await startAgain(3);
	await writeLocalFile(path, "[]");
	await saveFilterFromPrompt("Somebody's");
	const theirs = {
		id: "1",
		name: "Mine",
		prompt: "Mine",
		createdAt: new Date(),
	};
	// Changes the file behind the module's back, while its list still holds the wish of the person
	// before.
	await writeLocalFile(path, JSON.stringify([theirs]));
	await saveFilterFromPrompt("Mine, too");
	const prompts = (await loadSavedFilters()).map(({ prompt }) => prompt);
	expect(prompts).toEqual(["Mine", "Mine, too"]);
});
