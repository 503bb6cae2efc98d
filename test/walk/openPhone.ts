import type { Browser, BrowserContext } from "playwright";
import type { LocaleCode } from "../../src/l10n/locales.ts";
import { knowTour } from "../knownApp.mjs";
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
	{ language, theme, width, height, text }: PhoneSettings,
	cookies: Parameters<BrowserContext["addCookies"]>[0],
) {
	const phone = await browser.newContext({
		viewport: { width, height },
		hasTouch: true,
		isMobile: true,
		serviceWorkers: "block",
		// What only moves has its end at once.
		reducedMotion: "reduce",
	});
	phone.setDefaultTimeout(60_000);
	await knowTour(phone);
	await phone.addCookies(cookies);
	await phone.addInitScript((text) => {
		document.addEventListener("readystatechange", () => {
			document.documentElement.style.fontSize = `${text}%`;
		});
	}, text);
	const page = await phone.newPage();
	await page.goto(address);
	const walker = new Walker(page, address);
	await walker.settle();
	await walker.speak(language);
	if (theme === "light")
		await walker.prefer("userPreferences_isDarkMode", false);
	return { phone, walker };
}
