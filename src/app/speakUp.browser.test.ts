/*
 * Checks when speakUp stays silent and when it speaks, with the real layer stack, job list and
 * preferences. Layers are opened and closed to play the user's moves, and the install time and a
 * faked clock move the app through its time limits.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { conversions } from "../editor/jobs/conversions.ts";
import { updateReady } from "../platform/offline/appUpdate.ts";
import { loadPreferences } from "../platform/preferences/preferenceTable.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import { busy } from "../ui/overlay/busy.ts";
import { layers } from "../ui/overlay/layerStack.ts";
import { newVersion } from "./newVersion.ts";
import { speakUp } from "./speakUp.ts";

const hourMs = 3600_000;

const installedSince = (hours: number) =>
	runtimeStore.setDateTimePreference(
		"appInstallTime",
		new Date(Date.now() - hours * hourMs),
	);

beforeEach(async () => {
	await loadPreferences();
	// Two days are past the newcomer's 24 hours, so that limit matters only where a test sets
	// another time.
	await installedSince(48);
	// With no noted time the app counts as silent for ever, and the quiet half day holds nothing
	// back.
	await runtimeStore.removePreference("spokeUpAt");
	updateReady.value = false;
	layers.closeToFirst();
});

afterEach(() => {
	vi.useRealTimers();
});

test("a newer version is offered once nothing runs that it would end", async () => {
	const saving = busy.begin(undefined, 0);
	let converted = () => {};
	const converting = conversions.run({
		title: "",
		purpose: "holiday.avi",
		work: () =>
			new Promise<void>((done) => {
				converted = done;
			}),
	});
	speakUp([newVersion]);
	updateReady.value = true;
	saving.end();
	// The saving is over, but the conversion still runs, so isWorking() keeps the offer back.
	expect(layers.open).toHaveLength(0);
	converted();
	await converting;
	expect(layers.open).toHaveLength(1);
});

test("of all that is due one thing is said, to who comes home and not to who has just answered", async () => {
	// Only the date is faked. Real timers keep expect.poll going while the clock stands still.
	vi.useFakeTimers({ toFake: ["Date"] });
	const said: string[] = [];
	const concern = (name: string, cannotWait = false) => ({
		cannotWait,
		isDue: () => !said.includes(name),
		say: async () => void said.push(name),
	});
	const visit = (kind: "screen" | "dialog") => layers.show({ kind }).close();
	const laterBy = (hours: number) =>
		vi.setSystemTime(Date.now() + hours * hourMs);

	await installedSince(0);
	const question = layers.show({ kind: "dialog" });
	speakUp([concern("usage"), concern("loss", true), concern("rating")]);
	question.close();
	visit("dialog");
	expect(said).toEqual([]);
	visit("screen");
	expect(said).toEqual(["loss"]);
	laterBy(11);
	visit("screen");
	expect(said).toEqual(["loss"]);
	// A new user has heard all that can't wait.
	laterBy(2);
	visit("screen");
	expect(said).toEqual(["loss"]);
	// Now 11 + 2 + 12 = 25 hours have passed, which is beyond both the quiet 12 and the newcomer's
	// 24. The second visit falls into the new quiet time.
	laterBy(12);
	visit("screen");
	visit("screen");
	expect(said).toEqual(["loss", "usage"]);
	const isNoted = () =>
		expect
			.poll(() => runtimeStore.getDateTimePreference("spokeUpAt"))
			.toEqual(new Date());
	// The next start goes on where this one has stopped.
	await isNoted();
	// The first speakUp still listens as well. Both share the said list, so "rating" is said once.
	speakUp([concern("rating")]);
	expect(said).toEqual(["loss", "usage"]);
	laterBy(13);
	visit("screen");
	expect(said).toEqual(["loss", "usage", "rating"]);
	// What somebody was in the middle of waits for no better time.
	await isNoted();
	speakUp([concern("advice"), { ...concern("unfinished"), goesOn: true }]);
	expect(said.slice(3)).toEqual(["unfinished"]);
});
