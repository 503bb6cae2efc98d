import { keepWordsWhole } from "../../l10n/wholeWords.ts";

/** What a flow's screens say: one text for all languages, or one for each. */
export type FlowCopy = Readonly<Record<string, unknown>>;

/** The texts for a language, as the screens see them; where one has no text for it, English. */
export function remoteUiTexts(
	copy: FlowCopy | undefined,
	language: string,
): { t?: Record<string, string> } {
	const entries = Object.entries(copy ?? {});
	if (!entries.length) return {};
	const base = language.split(/[-_]/, 1)[0] as string;
	const textOf = (key: string, value: unknown): string => {
		if (typeof value === "string") return value;
		if (typeof value !== "object" || value === null || Array.isArray(value))
			return key;
		const found = [language, base, "en"].find((tag) =>
			Object.hasOwn(value, tag),
		);
		const text = found && (value as Record<string, unknown>)[found];
		return typeof text === "string" ? keepWordsWhole(text) : key;
	};
	return {
		t: Object.fromEntries(
			entries.map(([key, value]) => [key, textOf(key, value)]),
		),
	};
}
