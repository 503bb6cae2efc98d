import type { TextContent } from "../framePlan.ts";
import type { OpenFile } from "../openFile.ts";

/** Which of the fallback fonts has which letters: a heavy one and a plain one. */
const scripts: readonly (readonly [
	letters: RegExp,
	bold: string,
	regular: string,
])[] = [
	[/\p{Script=Arabic}/u, "Cairo", "NotoSansArabic-Regular"],
	[/\p{Script=Hebrew}/u, "Rubik", "NotoSansHebrew-Regular"],
	[/\p{Script=Devanagari}/u, "Baloo2", "NotoSansDevanagari-Regular"],
	[/\p{Script=Thai}/u, "Kanit", "NotoSansThai-Regular"],
	[/\p{Script=Hangul}/u, "NotoSansKR", "NotoSansKR"],
	[
		/[\p{Script=Hiragana}\p{Script=Katakana}]/u,
		"MPLUSRounded1c",
		"MPLUS1p-Regular",
	],
	// The Chinese letters of a Japanese text are Japanese ones.
	[
		/^[^\p{Script=Hiragana}\p{Script=Katakana}]*$(?<=\p{Script=Han}.*)/su,
		"NotoSansSC",
		"NotoSansSC",
	],
	[/[\p{Script=Greek}\p{Script=Cyrillic}]/u, "Rubik", "NotoSans-Regular"],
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
	isBold = false,
): Promise<string> {
	const paths = new Set([
		...(font.fontPath ? [font.fontPath] : []),
		...fallbacksFor(words, font.fallbackFonts, isBold),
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

/** Only those whose letters are needed; what no list names is for all that is left. */
function fallbacksFor(
	words: string,
	fonts: readonly string[],
	isBold: boolean,
): string[] {
	if (plainText.test(words)) return [];
	const nameOf = (path: string) =>
		path.slice(path.lastIndexOf("/") + 1).replace(/\.\w+$/, "");
	const needed = scripts.filter(([letters]) => letters.test(words));
	const named = needed.flatMap(([, bold, regular]) => {
		const [first, second] = isBold ? [bold, regular] : [regular, bold];
		return (
			fonts.find((path) => nameOf(path) === first) ??
			fonts.find((path) => nameOf(path) === second) ??
			[]
		);
	});
	return named.length
		? named
		: fonts.filter((path) => nameOf(path) === "NotoSans-Regular");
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
