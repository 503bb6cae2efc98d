import { type ProjectState, trackNames } from "./projectDocument.ts";

const fields = [
	"nextOverlayId",
	"nextClipId",
	"nextEffectId",
	"nextFilterId",
	"nextAudioId",
	"canvasWidth",
	"canvasHeight",
	"isMuted",
	"linkMode",
] satisfies (keyof ProjectState)[];

/** Whether two documents hold the same project; their dates and labels do not count. */
export function projectDocumentEquals(
	a: ProjectState,
	b: ProjectState,
): boolean {
	return (
		fields.every((field) => a[field] === b[field]) &&
		trackNames.every(
			(track) =>
				a[track] === b[track] ||
				(a[track].length === b[track].length &&
					a[track].every((item, at) => sameValue(item, b[track][at]))),
		)
	);
}

/** Deep equality of plain data; an absent field equals an undefined one. */
function sameValue(a: unknown, b: unknown): boolean {
	if (a === b) return true;
	if (typeof a !== "object" || typeof b !== "object" || !a || !b) return false;
	if (Array.isArray(a) !== Array.isArray(b)) return false;
	const x = a as Record<string, unknown>;
	const y = b as Record<string, unknown>;
	return [...new Set([...Object.keys(x), ...Object.keys(y)])].every((key) =>
		sameValue(x[key], y[key]),
	);
}
