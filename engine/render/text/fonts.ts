import type { TextContent } from "../framePlan.ts";
import type { OpenFile } from "../openFile.ts";

/** Latin, digits, punctuation and emoji need no help from another font. */
const plainText = /^[\p{Script=Latin}\p{Script=Common}\p{Script=Inherited}]*$/u;

/** Families by font file; a font that can't be read is left out. */
const loadedFamilies = new Map<string, Promise<string | undefined>>();

/** The families, as style sheets list them, that draw these words; all are loaded. */
export async function loadFontsFor(
	words: string,
	font: Pick<TextContent, "fontPath" | "fontFamily" | "fallbackFonts">,
	openFile: OpenFile,
): Promise<string> {
	const paths = [
		...(font.fontPath ? [font.fontPath] : []),
		...(plainText.test(words) ? [] : font.fallbackFonts),
	];
	const families = await Promise.all(
		paths.map((path) => {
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
