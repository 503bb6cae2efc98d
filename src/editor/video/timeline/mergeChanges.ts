/*
 * Merges two edits of one project by comparing each with their common base. Plain values and
 * records go through `mergeValues`, name by name, while tracks are matched by clip id in
 * `mergeItems`, so that moved or added items do not get mixed up. Unchanged parts are recognised
 * by identity, which relies on edits making new objects instead of writing into old ones.
 */
import {
	type ProjectState,
	trackNames,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { relayoutVideoTrack } from "./tracks/mainTrack.ts";

/**
 * Two changes of one project at a time: what `mine` changed since `base`, done to
 * `theirs`. Where both changed the same value, mine counts.
 */
export function mergeChanges(
	mine: ProjectState,
	base: ProjectState,
	theirs: ProjectState,
): ProjectState {
	if (mine === base || theirs === base) return mine === base ? theirs : mine;
	const merged = mergeValues(mine, base, theirs);
	const tracks = trackNames.map((track) => [
		track,
		mergeItems(mine[track], base[track], theirs[track]),
	]);
	const project: ProjectState = { ...merged, ...Object.fromEntries(tracks) };
	// Lengths and neighbours may come from different sides, so the start times of the merged clips
	// no longer fit together.
	return { ...project, videoClips: relayoutVideoTrack(project.videoClips) };
}

type Items = readonly TimelineItem[];

function mergeItems(mine: Items, base: Items, theirs: Items): Items {
	if (mine === base) return theirs;
	if (theirs === base) return mine;
	const before = byId(base);
	const there = byId(theirs);
	const here = byId(mine);
	const merged = mine
		// One that they deleted stays deleted.
		.filter(({ clipId }) => there.has(clipId) || !before.has(clipId))
		.map((item) => {
			const [was, theirItem] = [before, there].map((items) =>
				items.get(item.clipId),
			);
			// An item without a counterpart in both others was added by me and is taken whole.
			return was && theirItem ? mergeValues(item, was, theirItem) : item;
		});
	for (const [index, item] of theirs.entries()) {
		const isNew = !before.has(item.clipId) && !here.has(item.clipId);
		if (!isNew) continue;
		// A new item of theirs goes behind the neighbour it had there. Several in a row keep their
		// order, as each finds the one inserted just before it.
		const previous = theirs[index - 1]?.clipId;
		const after = merged.findIndex(({ clipId }) => clipId === previous);
		const isLast = index > 0 && after < 0;
		// For their first item `after` is -1, which inserts at 0. If the neighbour is gone from
		// the merge, the item goes to the end.
		merged.splice(isLast ? merged.length : after + 1, 0, item);
	}
	return merged;
}

const byId = (items: Items) =>
	new Map(items.map((item) => [item.clipId, item] as const));

function mergeValues<T>(mine: T, base: T, theirs: T): T {
	if (Object.is(mine, base)) return theirs;
	if (Object.is(theirs, base)) return mine;
	// Arrays and differing types cannot be merged by name, so my value replaces theirs whole.
	if (!isRecord(mine) || !isRecord(base) || !isRecord(theirs)) return mine;
	const names = new Set([...Object.keys(mine), ...Object.keys(theirs)]);
	return Object.fromEntries(
		[...names].map((name) => [
			name,
			mergeValues(mine[name], base[name], theirs[name]),
		]),
	) as T;
}

/**
 * `null` and `undefined` become 0 here, because `getPrototypeOf` would throw on them; a number's
 * prototype is not that of a plain object.
 */
const isRecord = (value: unknown): value is Record<string, unknown> =>
	Object.getPrototypeOf(value ?? 0) === Object.prototype;
