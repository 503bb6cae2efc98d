import type { Browser, BrowserContext } from "playwright";
import type { LocaleCode } from "../../src/l10n/locales.ts";
import { knowTour } from "../knownApp.mjs";
import { textsIn } from "./texts.ts";
import { Walker } from "./walker.ts";

export interface PhoneSettings {
	language: LocaleCode;
	theme: "dark" | "light";
	width: number;
	height: number;
	/** The size of texts in the phone's settings, in percent. */
	text: number;
}

/** A phone with these settings, and somebody who finds their way on it. */
export async function openPhone(
	browser: Browser,
	address: string,
	settings: PhoneSettings,
	cookies: Parameters<BrowserContext["addCookies"]>[0],
) {
	const { language, theme, width, height, text } = settings;
	const phone = await browser.newContext({
		viewport: { width, height },
		hasTouch: true,
		isMobile: true,
		serviceWorkers: "block",
		// What only moves has its end at once.
		reducedMotion: "reduce",
	});
	phone.setDefaultTimeout(20_000);
	await knowTour(phone);
	await phone.addCookies(cookies);
	await phone.addInitScript((text) => {
		document.addEventListener("readystatechange", () => {
			document.documentElement.style.fontSize = `${text}%`;
		});
	}, text);
	const page = await phone.newPage();
	await page.goto(`${address}?locale=${language}`);
	const walker = new Walker(page, address, await textsIn(language));
	await page.locator(`html[lang="${language.replace("_", "-")}"]`).waitFor();
	await walker.settle();
	if (theme === "light") {
		await walker.go("settings");
		await page.getByRole("switch").first().tap();
		await page.locator("html[data-theme=light]").waitFor();
	}
	return { walker, phone };
}
