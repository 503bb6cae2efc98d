import { valueAt } from "../../../../../engine/keyframes/evaluateKeyframes.ts";
import type {
	Keyframes,
	OverlayPlacement,
	TimelineItem,
} from "../../../../project/timelineItem.ts";

/** Another place or size of what lies over the film, also wherever its keyframes take it. */
export function changeBox(
	item: TimelineItem,
	change: (box: OverlayPlacement) => OverlayPlacement,
): TimelineItem {
	const { values, keyframes } = changeTogether(item.box, item, change);
	return { ...item, box: values, keyframes };
}

/** Changes values that depend on each other, as they are at rest and at each of their keyframes. */
export function changeTogether<
	Values extends { [Name in keyof Values]: number },
>(
	values: Values,
	{ keyframes }: { keyframes: Keyframes },
	change: (values: Values) => Values,
): { values: Values; keyframes: Keyframes } {
	const names = Object.keys(values) as (keyof Values & string)[];
	const valuesAt = (timeSec: number) =>
		Object.fromEntries(
			names.map((name) => [
				name,
				valueAt(keyframes[name], timeSec) ?? values[name],
			]),
		) as Values;
	const moved = names.flatMap((name) => {
		const points = keyframes[name];
		if (!points?.length) return [];
		return [
			[name, points.map((at) => ({ ...at, v: change(valuesAt(at.t))[name] }))],
		];
	});
	return {
		values: change(values),
		keyframes: moved.length
			? { ...keyframes, ...Object.fromEntries(moved) }
			: keyframes,
	};
}
