import { ValueNotifier } from "../platform/notifier.ts";
import { isRightToLeft, type LocaleCode, languageTag } from "./locales.ts";
import type { Translation } from "./translation.ts";

/** The language that the app shows; whoever draws texts listens to it. */
export const appLocale = new ValueNotifier<LocaleCode>("en");

/** The texts of that language, as far as they are translated. */
export let translation: Translation = {};

const translations = import.meta.glob<Translation>("./locales/*.ts", {
	import: "default",
});

let latest = 0;

/**
 * Shows the app in another language. Its texts are fetched first, so that no
 * half-translated moment is seen; when that fails, the language stays.
 */
export async function setAppLocale(locale: LocaleCode): Promise<void> {
	const request = ++latest;
	const fetched = (await translations[`./locales/${locale}.ts`]?.()) ?? {};
	if (request !== latest) return;
	translation = fetched;
	if (typeof document !== "undefined") {
		document.documentElement.lang = languageTag(locale);
		document.documentElement.dir = isRightToLeft(locale) ? "rtl" : "ltr";
	}
	appLocale.value = locale;
}

/** The language that the app shows, as the web and our server write it: "zh-Hant". */
export const appLanguage = (): string => languageTag(appLocale.value);

/** The same for numbers, which always have the digits from 0 to 9 here. */
export const numberLanguage = (): string => `${appLanguage()}-u-nu-latn`;
