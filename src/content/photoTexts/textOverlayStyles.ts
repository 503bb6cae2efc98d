import { readJsonFile } from "../../backend/storage/storageFiles.ts";

const folder = "packages/gui_editor/assets/text_overlay";

/** A font for texts on photos, in its colours. */
export interface TextOverlayStyle {
	id: number;
	/** Of the font, which is registered under it. */
	name: string;
	/** The font's own name, as subtitles give it. */
	fontName: string;
	/** As subtitles write them: "&H00BBGGRR". */
	primaryColour?: string;
	outlineColour?: string;
}

/** What letters look like beyond their font, told in the tags of subtitles. */
export interface TextOverlayEffect {
	id: number;
	name: string;
	code: string;
}

type Json = Record<string, unknown>;

const text = (value: unknown) =>
	typeof value === "string" ? value : undefined;
const byId = (a: { id: number }, b: { id: number }) => a.id - b.id;

async function readList(file: string, key: string): Promise<Json[]> {
	const content = (await readJsonFile(`${folder}/${file}`)) as Json;
	return Array.isArray(content[key]) ? (content[key] as Json[]) : [];
}

export async function loadTextOverlayStyles(): Promise<TextOverlayStyle[]> {
	const styles = await readList("styles.json", "styles");
	return styles
		.map(({ id, name, values }) => {
			const { Fontname, PrimaryColour, OutlineColour } = (values ?? {}) as Json;
			return {
				id: Number(id ?? 0),
				name: text(name) ?? "",
				fontName: text(Fontname) ?? text(name) ?? "",
				primaryColour: text(PrimaryColour),
				outlineColour: text(OutlineColour),
			};
		})
		.sort(byId);
}

/** No longer offered, but still in the file. */
const droppedEffects = [1, 16];

export async function loadTextOverlayEffects(): Promise<TextOverlayEffect[]> {
	const effects = await readList("effect.json", "effects");
	return effects
		.map(({ id, name, code }) => ({
			id: Number(id ?? 0),
			name: text(name) ?? "",
			code: text(code) ?? "",
		}))
		.filter(({ id }) => !droppedEffects.includes(id))
		.sort(byId);
}
