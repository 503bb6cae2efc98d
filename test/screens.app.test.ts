import type { Browser } from "playwright";
import { expect, test } from "vitest";
import { openTestBackend } from "../server/testing/testBackend.ts";
import { address, app, phone } from "./phone.ts";
import { findFaults } from "./walk/findFaults.ts";
import { roomNames } from "./walk/walk.ts";

/** Long words, high letters, letters below each other, and texts that run the other way. */
const languages = ["en", "de", "fi", "th", "hi", "ar"] as const;

test("on every screen all texts are whole, and nothing bars anybody's way", async () => {
	const backend = await openTestBackend(address, { welcomeGift: 50 });
	app.backend = backend;
	const browser = phone.browser() as Browser;
	const search = { browser, address, backend, languages, rooms: roomNames };
	const faults = await findFaults(search).finally(() => {
		app.backend = undefined;
		return backend.close();
	});
	expect(faults).toEqual([]);
});
