/*
 * Walks through a history of places and checks what it reports at each stop.
 */
import { expect, test } from "vitest";
import { Placements } from "./placements.ts";

test("takes back where a thing was put, up to the place that it came from", () => {
	const first = { x: 0, y: 0, scale: 1, angle: 0 };
	const [near, far] = [0.1, 0.4].map((x) => ({ ...first, x }));
	const seen: (number | undefined)[] = [];
	const placements = new Placements(first, (placement) =>
		seen.push(placement?.x),
	);
	const put = (placement = first) => {
		placements.now.value = placement;
		placements.keep();
	};
	put(near);
	put(far);
	placements.undo();
	placements.undo();
	// One undo too many: there is no place before the first, so nothing is reported.
	placements.undo();
	expect(placements.canUndo.value).toBe(false);
	placements.redo();
	expect(placements.now.value).toBe(near);
	// The same object as the current place adds no step, so far can still be redone.
	put(near);
	expect(placements.canRedo.value).toBe(true);
	expect(seen).toEqual([0.1, 0.4, 0.1, undefined, 0.1]);
});
