import { afterEach, expect, test, vi } from "vitest";
import { resultsGiven } from "../../media/gallery/resultsGiven.ts";
import { loadPreferences } from "../../platform/preferences/preferenceTable.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { rateUs } from "./rateUs.tsx";

afterEach(() => {
	vi.useRealTimers();
});

test("people are asked after a success, a month later if they like, and never again once they closed it", async () => {
	await loadPreferences();
	vi.useFakeTimers({ toFake: ["Date"] });
	const laterBy = (days: number) =>
		vi.setSystemTime(Date.now() + days * 24 * 3600_000);
	const answer = async (result?: "later") => {
		const said = rateUs.say();
		await expect.poll(() => layers.open.length).toBe(1);
		layers.top?.close(result);
		await said;
	};
	expect(rateUs.isDue()).toBe(false);
	resultsGiven.notify();
	expect(rateUs.isDue()).toBe(true);
	await answer("later");
	laterBy(29);
	expect(rateUs.isDue()).toBe(false);
	laterBy(2);
	expect(rateUs.isDue()).toBe(true);
	await answer();
	laterBy(400);
	expect(rateUs.isDue()).toBe(false);
});
