import { appLanguage } from "./appLocale.ts";

/**
 * The text for the user's language out of a template's or feature's own texts,
 * whose keys are "en", "fr", "zh-Hans" and so on; older ones say "english".
 */
export function localizedValueForLocale(texts: Record<string, string>): string {
	const tag = appLanguage();
	const language = tag.split("-")[0] as string;
	const keys = [tag, language];
	if (tag === "zh") keys.push("zh-Hans");
	keys.push("en", "english");
	const key = keys.find((candidate) => Object.hasOwn(texts, candidate));
	return (key === undefined ? Object.values(texts)[0] : texts[key]) ?? "";
}
