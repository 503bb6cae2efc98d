import { test } from "vitest";
import { walkTheRoad } from "./road.ts";
import { hasSafari, openSafari } from "./safari.ts";
import { serveBuiltApp } from "./serveBuiltApp.ts";

test.runIf(hasSafari)(
	"photos and films are edited and saved in Safari's engine",
	async () => {
		const [app, browser] = await Promise.all([serveBuiltApp(), openSafari()]);
		try {
			await walkTheRoad(browser, app.address);
		} finally {
			await browser.close();
			await app.stop();
		}
	},
);
