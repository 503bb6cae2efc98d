import type { TextContent } from "../framePlan.ts";
import type { OpenFile } from "../openFile.ts";
import { lettersOfFont } from "./lettersOfFont.ts";
import { standInsFor } from "./standIns.ts";

/** A font that is loaded, under a name that style sheets can list. */
interface LoadedFont {
	family: string;
	letters: ReadonlySet<number>;
}

/** By their file and the letters that they may draw; what can't be read is left out. */
const loadedFonts = new Map<string, Promise<LoadedFont | undefined>>();

/** Every font of ours has these, and every device has emoji. */
const isPlain = (letter: string) =>
	/^[\p{Script=Common}\p{Script=Inherited}A-Za-zÀ-ÿ]$/u.test(letter);

/**
 * The families, as style sheets list them, that draw these words; all are loaded. Where the
 * text's own font lacks letters of a script, another one draws all of that script: no word
 * is written in two typefaces.
 */
export async function loadFontsFor(
	words: string,
	font: Pick<TextContent, "fontPath" | "fontFamily" | "fallbackFonts">,
	openFile: OpenFile,
	isBold = false,
): Promise<string> {
	const own = font.fontPath ? await load(font.fontPath, openFile) : undefined;
	const letters = [...new Set(words.normalize("NFC"))];
	const lacking = lettersWithout(own, letters);
	const nameOf = (path: string) =>
		path.slice(path.lastIndexOf("/") + 1).replace(/\.\w+$/, "");
	const standIns: LoadedFont[] = [];
	for (const script of lacking.length ? standInsFor(words) : []) {
		if (!lacking.some((letter) => script.letters.test(letter))) continue;
		let left = letters.filter((letter) => script.letters.test(letter));
		for (const name of isBold ? script.bold : script.regular) {
			const path = font.fallbackFonts.find((path) => nameOf(path) === name);
			const standIn = path && (await load(path, openFile, script.range));
			if (!standIn) continue;
			standIns.push(standIn);
			left = lettersWithout(standIn, left);
			if (!left.length) break;
		}
	}
	return [
		...standIns.map(({ family }) => family),
		...(own ? [own.family] : []),
		...(font.fontFamily ? [JSON.stringify(font.fontFamily)] : []),
		"sans-serif",
	].join(", ");
}

const lettersWithout = (
	font: LoadedFont | undefined,
	letters: readonly string[],
): string[] =>
	letters.filter(
		(letter) =>
			!isPlain(letter) && !font?.letters.has(letter.codePointAt(0) as number),
	);

function load(
	path: string,
	openFile: OpenFile,
	unicodeRange?: string,
): Promise<LoadedFont | undefined> {
	const key = `${path} ${unicodeRange}`;
	let font = loadedFonts.get(key);
	if (!font) {
		font = loadFont(path, `font-${loadedFonts.size}`, openFile, unicodeRange);
		loadedFonts.set(key, font);
		font.then((loaded) => loaded ?? loadedFonts.delete(key));
	}
	return font;
}

async function loadFont(
	path: string,
	family: string,
	openFile: OpenFile,
	unicodeRange?: string,
): Promise<LoadedFont | undefined> {
	try {
		const content = await (await openFile(path)).arrayBuffer();
		const letters = lettersOfFont(content);
		// The range keeps the browser from thickening a font that is bold by itself.
		const face = new FontFace(family, content, {
			weight: "100 900",
			...(unicodeRange && { unicodeRange }),
		});
		await face.load();
		fontsInUse().add(face);
		return { family, letters };
	} catch (error) {
		console.warn(`Font ${path} cannot be used`, error);
		return undefined;
	}
}

/** Workers keep their fonts beside the global scope, pages in the document. */
const fontsInUse = (): FontFaceSet =>
	(globalThis as unknown as { fonts?: FontFaceSet }).fonts ?? document.fonts;
