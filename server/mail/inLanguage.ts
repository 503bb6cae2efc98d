/**
 * What is written in the first of the languages that a browser or the app asks for, among
 * the files of a folder that are named like their languages; else in English.
 */
export function inLanguage<Texts>(
	files: Record<string, Texts>,
	languages: string,
): Texts {
	const byName = new Map(
		Object.entries(files).map(([path, texts]) => [
			path.replace(/^.*\/|\.ts$/g, ""),
			texts,
		]),
	);
	const [tag = ""] = languages.split(/[,;]/);
	const [language = ""] = tag.split("-");
	return (byName.get(tag) ?? byName.get(language) ?? byName.get("en")) as Texts;
}
