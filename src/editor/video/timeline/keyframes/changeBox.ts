import { valueAt } from "../../../../../engine/keyframes/evaluateKeyframes.ts";
import type {
	OverlayPlacement,
	TimelineItem,
} from "../../../../project/timelineItem.ts";

/** Another place or size of what lies over the film, also wherever its keyframes take it. */
export function changeBox(
	item: TimelineItem,
	change: (box: OverlayPlacement) => OverlayPlacement,
): TimelineItem {
	const { box, keyframes } = item;
	const names = Object.keys(box) as (keyof OverlayPlacement)[];
	const boxAt = (timeSec: number) =>
		Object.fromEntries(
			names.map((name) => [
				name,
				valueAt(keyframes[name], timeSec) ?? box[name],
			]),
		) as unknown as OverlayPlacement;
	const moved = names.flatMap((name) => {
		const points = keyframes[name];
		if (!points?.length) return [];
		return [
			[name, points.map((at) => ({ ...at, v: change(boxAt(at.t))[name] }))],
		];
	});
	return {
		...item,
		box: change(box),
		keyframes: moved.length
			? { ...keyframes, ...Object.fromEntries(moved) }
			: keyframes,
	};
}
