import type { Browser } from "playwright";
import type { LocaleCode } from "../../src/l10n/locales.ts";
import { knowTour } from "../knownApp.mjs";
import { type Backend, newPerson } from "./people.ts";
import type { Room } from "./rooms.ts";
import { Walker } from "./walker.ts";

export interface PhoneSettings {
	language: LocaleCode;
	theme: "dark" | "light";
	width: number;
	height: number;
	/** The size of texts in the phone's settings, in percent. */
	text: number;
}

interface World {
	browser: Browser;
	/** Where the app is served. */
	address: string;
	backend: Backend;
}

/** A phone with these settings, and somebody new who finds their way on it. */
export async function openPhone(
	{ browser, address, backend }: World,
	as: Room["as"],
	{ language, theme, width, height, text }: PhoneSettings,
) {
	const cookies = await newPerson(backend, address, as);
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
	const walker = new Walker(page, address, backend.mailedLink);
	await walker.settle();
	await walker.speak(language);
	if (theme === "light")
		await walker.prefer("userPreferences_isDarkMode", false);
	return { phone, walker };
}
