import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { lettersOfFont } from "../../engine/render/text/lettersOfFont.ts";
import { parseContentData } from "../../src/content/catalog/contentData.ts";
import { supportedLocales } from "../../src/l10n/locales.ts";

const folder = "content/shipped/packages/gui_editor/assets/text_overlay";
const catalog = parseContentData(
	`${folder}/config.json`,
	JSON.parse(readFileSync(`${folder}/config.json`, "utf8")),
);
const offered = catalog.sections
	.flatMap(({ mediaItems }) => mediaItems)
	.map(({ metadata }) => metadata.attachments?.[0]?.slice("font:".length) ?? "")
	.map((name) => {
		const { buffer } = new Uint8Array(
			readFileSync(`${folder}/fonts/${name}.ttf`),
		);
		return { name, letters: lettersOfFont(buffer) };
	});

/** The letters of everything that the app says in a language. */
async function lettersIn(locale: string): Promise<number[]> {
	const file =
		locale === "en"
			? await import("../../src/l10n/en.ts")
			: await import(`../../src/l10n/locales/${locale}.ts`);
	const words = JSON.stringify(file).normalize("NFC");
	return [...new Set(words.match(/[\p{L}\p{M}]/gu))].map(
		(letter) => letter.codePointAt(0) as number,
	);
}

// Where a new text has a rare letter, it goes into `names` of makeFonts.py.
test.each(supportedLocales)(
	"at least four fonts write every word that the app says in %s",
	async (locale) => {
		const letters = await lettersIn(locale);
		expect(letters.length).toBeGreaterThan(40);
		const fonts = offered.filter((font) =>
			letters.every((letter) => font.letters.has(letter)),
		);
		expect(fonts.length).toBeGreaterThanOrEqual(4);
	},
);
