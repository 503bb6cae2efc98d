/*
 * Checks the app's texts in their languages, and how a language is picked from a stored choice or
 * a phone's list. The tests share the language of the moment and the translation objects
 * themselves. afterEach brings back English, but a text that showUnfinished has deleted stays
 * deleted for the rest of the run, so the order of the tests matters.
 */
import { afterEach, describe, expect, it, test } from "vitest";
import { appLocale, setAppLocale, translation } from "./appLocale.ts";
import { appStrings } from "./appStrings.ts";
import { en } from "./en.ts";
import {
	type LocaleCode,
	regionalTag,
	selectedLocaleCode,
	supportedLocales,
} from "./locales.ts";
import { localizedValueForLocale } from "./localizedValue.ts";
import type { Message, MessageKey, Translation } from "./translation.ts";

// The promise is handed back so that the next test waits for English.
afterEach(() => setAppLocale("en"));

/** Shows a language in which nobody has written `freeTrialDays` yet. */
async function showUnfinished(locale: "ar" | "ja" | "ru"): Promise<void> {
	// Must be awaited before the delete: until then `translation` is still the object of the
	// former language.
	await setAppLocale(locale);
	delete translation.freeTrialDays;
}

/**
 * The same module objects that setAppLocale loads, so what is deleted there is gone here too.
 */
const translations = import.meta.glob<Translation>("./locales/*.ts", {
	eager: true,
	import: "default",
});

describe("texts", () => {
	// First: others leave texts out.
	it("are all there in every language", () => {
		for (const [file, translation] of Object.entries(translations)) {
			const missing = Object.keys(en).filter((key) => !(key in translation));
			expect(missing, file).toEqual([]);
		}
	});

	it("follow the language, and fall back to English one by one", async () => {
		expect(appStrings.clipTooShort({ seconds: 3 })).toBe(
			"The clip you selected is shorter than 3 seconds",
		);
		await showUnfinished("ja");
		expect(appStrings.rateAppQuestion({ appName: "Klipora" })).toBe(
			"Kliporaの体験を評価しませんか？",
		);
		expect(appStrings.freeTrialDays({ count: 3 })).toBe("3 days free");
	});

	it("insert arguments as they are", async () => {
		await setAppLocale("ar");
		expect(appStrings.clipTooShort({ seconds: 1234567 })).toContain("1234567");
		// Inserted text is neither filled a second time nor read as a replacement pattern, where
		// "$&" would mean the match.
		expect(appStrings.welcomeBackName({ name: "{name} $&" })).toContain(
			"{name} $&",
		);
	});

	it("keep English in one piece where the rest runs from right to left", async () => {
		await showUnfinished("ar");
		expect(appStrings.freeTrialDays({ count: 3 })).toBe(
			"\u20663 days free\u2069",
		);
	});

	it("have a singular and a plural", async () => {
		expect(appStrings.creditsCount({ count: 1 })).toBe("1 credit");
		expect(appStrings.creditsCount({ count: 0 })).toBe("0 credits");
		await setAppLocale("ru");
		// Russian has one form for 1 and 21, another for 3 and a third for 5.
		const counted = [1, 3, 5, 21].map((count) =>
			appStrings.creditsCount({ count }),
		);
		expect(counted.join()).toBe("1 кредит,3 кредита,5 кредитов,21 кредит");
	});

	it("count in English, too, where a language lacks the text", async () => {
		await showUnfinished("ru");
		expect(appStrings.freeTrialDays({ count: 1 })).toBe("1 day free");
		// Russian rules call 5 "many"; English has no such form, so `other` is shown.
		expect(appStrings.freeTrialDays({ count: 5 })).toBe("5 days free");
		await showUnfinished("ja");
		// Japanese rules know only "other", so the singular comes from the special case for 1.
		expect(appStrings.freeTrialDays({ count: 1 })).toBe("1 day free");
	});

	it("show the language that was chosen last", async () => {
		// Both requests start before either has its texts; the older one gives up, whichever is
		// fetched first.
		await Promise.all([setAppLocale("fr"), setAppLocale("en")]);
		expect(appLocale.value).toBe("en");
		expect(appStrings.rectangle).toBe(en.rectangle);
	});

	it("have the same arguments in every language", async () => {
		// English is the one without a file in this folder.
		expect(Object.keys(translations)).toHaveLength(supportedLocales.length - 1);
		for (const [file, translation] of Object.entries(translations)) {
			for (const [key, message] of Object.entries(translation))
				for (const text of textsOf(message)) {
					expect(text.trim(), `${file} ${key}`).not.toBe("");
					// Every plural form is held against the last English form.
					expect(argumentsOf(text), `${file} ${key}`).toEqual(
						argumentsOf(textsOf(en[key as MessageKey]).at(-1) as string),
					);
				}
		}
		for (const [file, { colorNames }] of Object.entries(translations)) {
			// A set, so a colour named twice in a language makes the count too small.
			const names = new Set(String(colorNames).split(", "));
			expect(names.size, file).toBe(en.colorNames.split(", ").length);
		}
	});
});

// A choice goes by script alone, so "zh_TW" gives zh, while a phone's "zh-TW" is first expanded to
// its likely script, Hant. "../x" is no valid tag and "xx" no supported language: both leave it to
// the phone.
it.each([
	[undefined, "de-AT", "de"],
	[undefined, "iw", "he"],
	[undefined, "nb-NO", "no"],
	[undefined, "zh-Hant", "zh_Hant"],
	[undefined, "zh-TW", "zh_Hant"],
	[undefined, "zh-HK", "zh_Hant"],
	[undefined, "zh-Hans-HK", "zh"],
	[undefined, "zh-CN", "zh"],
	[undefined, "fa", "en"],
	[undefined, "fa,fr-CA,en", "fr"],
	["zh_Hant", "en", "zh_Hant"],
	["zh-Hans", "en", "zh_Hans"],
	["zh_TW", "en", "zh"],
	["../x", "fr", "fr"],
	["xx", "fr", "fr"],
])("chosen %s on a %s device shows %s", (chosen, platform, shown) => {
	expect(selectedLocaleCode(chosen, platform.split(","))).toBe(shown);
});

// The locale's own text wins, then English under "en" or "english", then whatever there is, and an
// empty string if there is nothing.
it.each([
	["zh_Hant", { "zh-Hant": "T", en: "E" }, "T"],
	["zh_Hant", { zh: "Z", en: "E" }, "Z"],
	["zh_Hant", { en: "E" }, "E"],
	["zh", { "zh-Hans": "S", en: "E" }, "S"],
	["de", { fr: "F", english: "G" }, "G"],
	["de", { fr: "F" }, "F"],
	["de", {}, ""],
	["pt", { en: "E", "pt-BR": "P" }, "E"],
] as const)("in %s, %j reads %s", async (locale, texts, expected) => {
	await setAppLocale(locale);
	expect(localizedValueForLocale(texts)).toBe(expected);
});

function textsOf(message: Message): string[] {
	return typeof message === "string" ? [message] : Object.values(message);
}

/**
 * Sorted, so languages may order arguments freely, but repeats count: "{a} {b} {a}" gives a, a, b.
 */
function argumentsOf(text: string): string[] {
	return [...text.matchAll(/\{(\w+)\}/g)].map((match) => match[1] ?? "").sort();
}

// The first phone tag that means the shown language wins: "de-AT" is passed over for "en-GB".
// Without one, the app's own code is used.
test.each<[LocaleCode, string[], string]>([
	["en", ["de-AT", "en-GB", "en"], "en-GB"],
	["no", ["nb-NO"], "nb-NO"],
	["zh_Hant", ["en-US"], "zh-Hant"],
	["zh_Hant", ["zh-TW"], "zh-TW"],
])("days in %s are written as on a phone in %j", (locale, phone, tag) => {
	expect(regionalTag(locale, phone)).toBe(tag);
});
