import { test } from "vitest";
import { firefox, openFirefox } from "./firefox.ts";
import { walkTheRoad } from "./road.ts";
import { serveBuiltApp } from "./serveBuiltApp.ts";

test.runIf(firefox)(
	"photos and films are edited and saved in Firefox",
	async () => {
		const [app, browser] = await Promise.all([serveBuiltApp(), openFirefox()]);
		try {
			await walkTheRoad(browser, app.address);
		} finally {
			await browser.close();
			await app.stop();
		}
	},
);
