import {
	type CanvasTransform,
	identityTransform,
} from "../../../project/timelineItem.ts";

const fields = Object.keys(identityTransform) as (keyof CanvasTransform)[];

export function canvasTransformEquals(
	a: CanvasTransform,
	b: CanvasTransform,
): boolean {
	return fields.every((field) => a[field] === b[field]);
}
