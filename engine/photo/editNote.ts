import type { PhotoEdit } from "./photoEdit.ts";

/**
 * An edit as a text, so that it can be worked out again after the app was closed. Colour
 * tables are noted as exactly as they are drawn.
 */
export const noteOf = (edit: PhotoEdit): string =>
	JSON.stringify(edit, (_, value) =>
		value instanceof Float32Array
			? { table: Array.from(value, (part) => Math.round(part * 255)) }
			: value,
	);

export const editOf = (note: string): PhotoEdit =>
	JSON.parse(note, (_, value) =>
		Array.isArray(value?.table)
			? Float32Array.from(value.table, (part: number) => part / 255)
			: value,
	);
