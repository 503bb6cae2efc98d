import type { TextContent } from "../framePlan.ts";
import type { OpenFile } from "../openFile.ts";

/** The letters for which each of the fallback fonts is there, by its name. */
const scripts: readonly (readonly [name: string, letters: RegExp])[] = [
	["Arabic", /\p{Script=Arabic}/u],
	["Devanagari", /\p{Script=Devanagari}/u],
	["Hebrew", /\p{Script=Hebrew}/u],
	["Thai", /\p{Script=Thai}/u],
	["KR", /\p{Script=Hangul}/u],
	["MPLUS", /[\p{Script=Hiragana}\p{Script=Katakana}]/u],
	// Chinese letters of a Japanese text are Japanese.
	["SC", /^(?!.*[\p{Script=Hiragana}\p{Script=Katakana}]).*\p{Script=Han}/su],
	["MPLUS", /\p{Script=Han}/u],
];
/** Every font of ours has these, and every device has emoji. */
const plainText = /^[\p{Script=Common}\p{Script=Inherited}A-Za-zÀ-ÿ]*$/u;

/** Families by font file; a font that can't be read is left out. */
const loadedFamilies = new Map<string, Promise<string | undefined>>();

/** The families, as style sheets list them, that draw these words; all are loaded. */
export async function loadFontsFor(
	words: string,
	font: Pick<TextContent, "fontPath" | "fontFamily" | "fallbackFonts">,
	openFile: OpenFile,
): Promise<string> {
	const paths = new Set([
		...(font.fontPath ? [font.fontPath] : []),
		...fallbacksFor(words, font.fallbackFonts),
	]);
	const families = await Promise.all(
		[...paths].map((path) => {
			let family = loadedFamilies.get(path);
			if (!family) {
				family = loadFont(path, `font-${loadedFamilies.size}`, openFile);
				loadedFamilies.set(path, family);
			}
			return family;
		}),
	);
	const named = font.fontFamily ? [JSON.stringify(font.fontFamily)] : [];
	return [...families.filter(Boolean), ...named, "sans-serif"].join(", ");
}

/** Fonts that say nothing of a script in their name are for the letters that are left. */
function fallbacksFor(words: string, fonts: readonly string[]): string[] {
	if (plainText.test(words)) return [];
	const nameOf = (path: string) => path.slice(path.lastIndexOf("/") + 1);
	const isFor = (path: string, name: string) => nameOf(path).includes(name);
	const needed = scripts
		.filter(([, letters]) => letters.test(words))
		.flatMap(([name]) => fonts.filter((path) => isFor(path, name)));
	const others = fonts.filter(
		(path) => !scripts.some(([name]) => isFor(path, name)),
	);
	return [...needed, ...others];
}

async function loadFont(
	path: string,
	family: string,
	openFile: OpenFile,
): Promise<string | undefined> {
	try {
		const file = await openFile(path);
		// The range keeps the browser from thickening a font that is bold by itself.
		const face = new FontFace(family, await file.arrayBuffer(), {
			weight: "100 900",
		});
		await face.load();
		fontsInUse().add(face);
		return family;
	} catch (error) {
		console.warn(`Font ${path} cannot be used`, error);
		loadedFamilies.delete(path);
		return undefined;
	}
}

/** Workers keep their fonts beside the global scope, pages in the document. */
const fontsInUse = (): FontFaceSet =>
	(globalThis as unknown as { fonts?: FontFaceSet }).fonts ?? document.fonts;
