/** The languages that the app speaks, in the order in which it offers them. */
export const supportedLocales = [
	"ar",
	"ca",
	"cs",
	"da",
	"de",
	"el",
	"en",
	"es",
	"fi",
	"fr",
	"he",
	"hi",
	"hr",
	"hu",
	"id",
	"it",
	"ja",
	"ko",
	"ms",
	"nl",
	"no",
	"pl",
	"pt",
	"ro",
	"ru",
	"sk",
	"sv",
	"th",
	"tr",
	"uk",
	"vi",
	"zh",
	"zh_Hans",
	"zh_Hant",
] as const;

export type LocaleCode = (typeof supportedLocales)[number];

/** The languages of the language list, each by its own name. */
export const languageChoices: ReadonlyMap<LocaleCode, string> = new Map([
	["ar", "العربية"],
	["ca", "Català"],
	["cs", "Čeština"],
	["da", "Dansk"],
	["de", "Deutsch"],
	["el", "Ελληνικά"],
	["en", "English"],
	["es", "Español"],
	["fi", "Suomi"],
	["fr", "Français"],
	["hi", "हिन्दी"],
	["hr", "Hrvatski"],
	["hu", "Magyar"],
	["id", "Bahasa Indonesia"],
	["it", "Italiano"],
	["ja", "日本語"],
	["ko", "한국어"],
	["ms", "Bahasa Melayu"],
	["nl", "Nederlands"],
	["no", "Norsk"],
	["pl", "Polski"],
	["pt", "Português"],
	["ro", "Română"],
	["ru", "Русский"],
	["sk", "Slovenčina"],
	["sv", "Svenska"],
	["tr", "Türkçe"],
	["uk", "Українська"],
	["vi", "Tiếng Việt"],
	["zh", "中文"],
	["zh_Hans", "简体中文"],
	["zh_Hant", "繁體中文"],
]);

/**
 * The supported locale that a stored, linked or platform code means:
 * "zh-Hant" → zh_Hant, "iw" → he, "nb-NO" → no, "pt-BR" → pt. Only a script
 * tells the two kinds of written Chinese apart, never a country.
 */
export function localeFromCode(code: string): LocaleCode | undefined {
	let locale: Intl.Locale;
	try {
		locale = new Intl.Locale(code.replaceAll("_", "-"));
	} catch {
		return undefined;
	}
	let { language } = locale;
	if (language === "nb") language = "no";
	if (language === "zh" && locale.script === "Hans") return "zh_Hans";
	if (language === "zh" && locale.script === "Hant") return "zh_Hant";
	return supportedLocales.find((supported) => supported === language);
}

/**
 * The language to show: the user's choice, else the first of the platform's that
 * the app speaks, else English.
 */
export function selectedLocaleCode(
	chosen: string | undefined,
	platform = navigator.languages,
): LocaleCode {
	const stored = chosen && localeFromCode(chosen);
	if (stored) return stored;
	for (const tag of platform) {
		const locale = localeOfPhone(tag);
		if (locale) return locale;
	}
	return "en";
}

/**
 * What a phone's own language means here. Where Chinese is written in the
 * traditional way, phones may name just the place: "zh-TW", "zh-HK".
 */
function localeOfPhone(tag: string): LocaleCode | undefined {
	const locale = localeFromCode(tag.split(/[-_]/)[0] ?? "");
	if (locale !== "zh") return locale;
	const { script } = new Intl.Locale(tag).maximize();
	return script === "Hant" ? "zh_Hant" : "zh";
}

export function isRightToLeft(locale: LocaleCode): boolean {
	return locale === "ar" || locale === "he";
}

/** The code as the web writes it: "zh_Hant" → "zh-Hant". */
export function languageTag(locale: LocaleCode): string {
	return locale.replace("_", "-");
}

/**
 * The language for days and times, written as in the user's country where the phone names one:
 * "en" → "en-GB".
 */
export function regionalTag(
	locale: LocaleCode,
	platform = navigator.languages,
): string {
	const tag = platform.find((each) => localeOfPhone(each) === locale);
	return tag ?? languageTag(locale);
}
