import { appLanguage, appLocale, translation } from "./appLocale.ts";
import { en } from "./en.ts";
import { isRightToLeft } from "./locales.ts";
import type { Message, MessageKey, PluralForms } from "./translation.ts";
import { keepWordsWhole } from "./wholeWords.ts";

type ArgumentNames<Text> = Text extends `${string}{${infer Name}}${infer Rest}`
	? Name | ArgumentNames<Rest>
	: never;

type TextOf<Value> = Value extends string ? Value : Value[keyof Value];

type AppStrings = {
	readonly [Key in MessageKey]: [
		ArgumentNames<TextOf<(typeof en)[Key]>>,
	] extends [never]
		? string
		: (
				args: {
					[Name in ArgumentNames<TextOf<(typeof en)[Key]>>]: string | number;
				},
			) => string;
};

/**
 * The app's texts in the language of the moment: `appStrings.done`,
 * `appStrings.creditsCount({ count: 3 })`. Read them when they are shown; a
 * text kept from earlier stays in its old language.
 */
export const appStrings = new Proxy({} as AppStrings, {
	get: (_, key) => {
		const english: Message | undefined = en[key as MessageKey];
		if (english === undefined) return undefined;
		const own = translation[key as MessageKey];
		const message = own ?? english;
		const show = own === undefined ? amongOthers : keepWordsWhole;
		if (typeof english === "string" && !english.includes("{"))
			return show(message as string);
		return (args: Record<string, string | number>) => show(fill(message, args));
	},
});

/** English inside a text that runs from right to left keeps its full stop at its end. */
function amongOthers(english: string): string {
	return isRightToLeft(appLocale.value) ? `\u2066${english}\u2069` : english;
}

function fill(message: Message, args: Record<string, string | number>): string {
	const text =
		typeof message === "string"
			? message
			: formFor(message, Number(args.count));
	return text.replace(/\{(\w+)\}/g, (_, name) => String(args[name]));
}

/** One thing is `one` in every language, whatever its own rules say. */
function formFor(forms: PluralForms, count: number): string {
	const rule =
		count === 1 ? "one" : new Intl.PluralRules(appLanguage()).select(count);
	return forms[rule] ?? forms.other;
}
