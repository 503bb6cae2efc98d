/*
 * Goes through the same hour of use twice on a phone, before and after the user agrees to tell
 * what they use, and compares what leaves the phone. Long timers are shortened, so the hour passes
 * in seconds. The requests are compared as a sorted list without repeats, their addresses and
 * bodies are searched for the user's own words, and the database shows which events arrived.
 */
import { readFile } from "node:fs/promises";
import { expect, test } from "vitest";
import { film } from "../../../test/film.ts";
import {
	address,
	backend,
	editFilm,
	page,
	phone,
	tap,
	tapInBar,
	withBackend,
} from "../../../test/phone.ts";

withBackend({ app: undefined });

/** Whatever the app puts off for five seconds or more comes 360 times as soon. */
function hurry(): void {
	for (const name of ["setTimeout", "setInterval"] as const) {
		// Bound before it is replaced, so the new function calls the browser's own timer and not
		// itself.
		const wait = window[name].bind(window) as typeof setTimeout;
		Object.assign(window, {
			// The 20,000 ms that a usage report waits become about 56 ms; 500 ms stay 500 ms.
			[name]: (run: () => void, ms = 0, ...rest: unknown[]) =>
				wait(run, ms < 5000 ? ms : ms / 360, ...rest),
		});
	}
}

/** An hour of use; answers with all that left the phone besides questions for the app's own files. */
async function useForAnHour(): Promise<{ requests: string[]; words: string }> {
	const requests = new Set<string>();
	let words = "";
	const hear = (request: import("playwright").Request) => {
		const { origin, pathname, search } = new URL(request.url());
		if (/^(blob|data):/.test(request.url())) return;
		const isOurs = `${origin}/` === address;
		const isFile =
			isOurs && request.method() === "GET" && !/^\/api/.test(pathname);
		// What is asked for by its name must be one that we gave it.
		words += `${decodeURIComponent(pathname + search)} ${request.postData() ?? ""}\n`;
		// The query is cut at its first equals sign: `?disableCookieCache=true` is listed as
		// `?disableCookieCache`.
		if (!isFile)
			requests.add(
				`${request.method()} ${isOurs ? "" : origin}${pathname}${search.replace(/=.*/, "")}`,
			);
	};
	phone.on("request", hear);
	const buffer = await readFile(film);
	await editFilm({ name: "Anna's wedding.mp4", mimeType: "video/mp4", buffer });
	await tapInBar("Text");
	await tapInBar("Add Text");
	await page.getByRole("textbox").fill("Dear Anna");
	await tap("Apply");
	const settings = page.getByRole("button", { name: "Settings" });
	while (!(await settings.isVisible())) {
		await page.goBack();
		await page.waitForTimeout(500);
	}
	await settings.tap();
	await page.getByRole("switch", { name: "Dark Mode" }).tap();
	// At 360 times the speed these 10 seconds are 3600, the hour.
	await page.waitForTimeout(10_000);
	phone.off("request", hear);
	return { requests: [...requests].sort(), words };
}

test("nothing tells of an hour of use before the user agrees, and only names of ours after that", async () => {
	await phone.addInitScript(hurry);
	const needed = [
		"GET /api/auth/get-session?disableCookieCache",
		"GET /api/remote-config",
		"POST /api/auth/sign-in/anonymous",
	];
	const before = await useForAnHour();
	expect(before.requests).toEqual(needed);

	const answeredAt = Date.now();
	await page.getByRole("switch", { name: "Help Improve the App" }).tap();
	await page.goBack();
	await page
		.getByRole("heading", { level: 1, name: "Settings" })
		.waitFor({ state: "detached" });
	const after = await useForAnHour();
	// The guest exists by now, so signing in anonymously must not come again.
	expect(after.requests).toEqual([...needed.slice(0, 2), "POST /api/usage"]);
	const events = await backend.database
		.selectFrom("usageEvents")
		.selectAll()
		.execute();
	const toolTaps = events.filter(({ name }) => name === "editor_tool_tap");
	// What had happened before went with the answer.
	const isOld = toolTaps.map(({ at }) => at.getTime() < answeredAt);
	// Both must occur: true for taps that were held on the phone with their own time, false for
	// those of the second round.
	expect(new Set(isOld)).toEqual(new Set([true, false]));
	expect(events.map(({ name }) => name)).toContain("sm_edit_confirm");
	expect(before.words + after.words).not.toMatch(/anna|wedding/i);
});
