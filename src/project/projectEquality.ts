import {
	type ProjectDocument,
	type ProjectState,
	trackNames,
} from "./projectDocument.ts";
import type { TimelineItem } from "./timelineItem.ts";

const keptBesideClips = new Set(["box", "customText", "fontFamily"]);

/**
 * Whether two items are stored as the same clip. Speed segments count by their number
 * only; boxes and texts are compared with the document that stores them.
 */
export function timelineClipEquals(a: TimelineItem, b: TimelineItem): boolean {
	return (
		a === b ||
		(a.speedSegments.length === b.speedSegments.length &&
			sameValue(
				{ ...a, speedSegments: undefined },
				{ ...b, speedSegments: undefined },
				keptBesideClips,
			))
	);
}

/** Whether two documents hold the same project; their dates and labels do not count. */
export function projectDocumentEquals(
	a: ProjectState,
	b: ProjectState,
): boolean {
	return sameProject(
		a,
		b,
		(x, y) =>
			timelineClipEquals(x, y) &&
			sameValue(x.box, y.box) &&
			x.customText === y.customText &&
			x.fontFamily === y.fontFamily,
	);
}

/** Whether an edit changed nothing at all, not even a speed. */
export function isSameProject(a: ProjectState, b: ProjectState): boolean {
	return sameProject(a, b, sameValue);
}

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
] satisfies (keyof ProjectDocument)[];

function sameProject(
	a: ProjectState,
	b: ProjectState,
	sameItem: (x: TimelineItem, y: TimelineItem) => boolean,
): boolean {
	return (
		fields.every((field) => a[field] === b[field]) &&
		trackNames.every(
			(track) =>
				a[track] === b[track] ||
				(a[track].length === b[track].length &&
					a[track].every((item, at) =>
						sameItem(item, b[track][at] as TimelineItem),
					)),
		)
	);
}

/** Deep equality of plain data; an absent field equals an undefined one. */
function sameValue(
	a: unknown,
	b: unknown,
	except?: ReadonlySet<string>,
): boolean {
	if (Object.is(a, b) || a === b) return true;
	if (typeof a !== "object" || typeof b !== "object" || !a || !b) return false;
	if (Array.isArray(a) !== Array.isArray(b)) return false;
	const x = a as Record<string, unknown>;
	const y = b as Record<string, unknown>;
	return [...new Set([...Object.keys(x), ...Object.keys(y)])].every(
		(key) => except?.has(key) || sameValue(x[key], y[key]),
	);
}
