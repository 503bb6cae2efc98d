import { readJsonFile } from "../../backend/storage/storageFiles.ts";
import { appLocale } from "../../l10n/appLocale.ts";
import { plainLetters } from "../../l10n/plainLetters.ts";

export const stickerFolder = "packages/gui_editor_video/assets/stickers";

/** Words for each sticker, by its name, in a language. */
type StickerWords = Readonly<Record<string, string>>;

const read = new Map<string, Promise<StickerWords>>();

function wordsIn(language: string): Promise<StickerWords> {
	let words = read.get(language);
	if (!words) {
		const file = `${stickerFolder}/words/${language}.json`;
		words = readJsonFile(file) as Promise<StickerWords>;
		words.catch(() => read.delete(language));
		read.set(language, words);
	}
	return words;
}

/** The names of all stickers that the words of a search mean, in the user's language or English. */
export async function findStickers(search: string): Promise<Set<string>> {
	const languages = [...new Set([appLocale.value, "en"])];
	const lists = await Promise.all(
		languages.map((language) =>
			wordsIn(language).catch((): StickerWords => ({})),
		),
	);
	const wanted = plainLetters(search).split(/\s+/).filter(Boolean);
	const found = lists.flatMap((words) =>
		Object.entries(words)
			.filter(([, known]) => isMeant(plainLetters(known), wanted))
			.map(([name]) => name),
	);
	return new Set(found);
}

/** Words begin with what was typed; languages without spaces only have to hold it. */
function isMeant(known: string, wanted: readonly string[]): boolean {
	return wanted.every((word) =>
		/^[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}]/u.test(
			word,
		)
			? known.includes(word)
			: ` ${known}`.includes(` ${word}`),
	);
}
