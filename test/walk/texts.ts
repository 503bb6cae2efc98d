import { en } from "../../src/l10n/en.ts";
import type { LocaleCode } from "../../src/l10n/locales.ts";
import type {
	Message,
	MessageKey,
	Translation,
} from "../../src/l10n/translation.ts";

const translations = import.meta.glob<Translation>(
	"../../src/l10n/locales/*.ts",
	{ import: "default" },
);

/** The app's texts in a language, to find what bears them. */
export interface Texts {
	/** Matches a text whatever its arguments are; `begins` also what only begins with it. */
	pattern(key: MessageKey, begins?: boolean): RegExp;
	/** The English name of a caption, for whoever compares languages. */
	keyOf(caption: string): MessageKey | undefined;
}

export async function textsIn(language: LocaleCode): Promise<Texts> {
	const load = translations[`../../src/l10n/locales/${language}.ts`];
	const texts: Record<string, Message> = { ...en, ...(await load?.()) };
	const keys = new Map(
		Object.entries(texts).map(([key, text]) => [text, key as MessageKey]),
	);
	return {
		pattern(key, begins = false) {
			const message = texts[key] as Message;
			const forms =
				typeof message === "string" ? [message] : Object.values(message);
			const any = forms.map((form) =>
				form
					.trim()
					// Blanks that hold words together are heard like any other.
					.replace(/\s/g, " ")
					.replace(/\{\w+\}|[^\w\s]/g, (part) =>
						part.startsWith("{")
							? ".+"
							: `\\u{${part.codePointAt(0)?.toString(16)}}`,
					),
			);
			// English among Arabic stands between two marks.
			return new RegExp(
				`^\\u2066?(${any.join("|")})${begins ? "" : "\\u2069?$"}`,
				"u",
			);
		},
		keyOf: (caption) => keys.get(caption.trim()),
	};
}
