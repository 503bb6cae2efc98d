import type { PhotoTexts } from "../../../../engine/photo/drawTexts.ts";
import type {
	PhotoEdit,
	PhotoShape,
} from "../../../../engine/photo/photoEdit.ts";

/** A part of a photo, in fractions of it. */
export interface PlaceOnPhoto {
	left: number;
	top: number;
	right: number;
	bottom: number;
}

/** Where words lie. */
export const placesOf = ({ width, height, items }: PhotoTexts) =>
	items.map(
		(item): PlaceOnPhoto => ({
			left: (item.x - item.width / 2) / width,
			right: (item.x + item.width / 2) / width,
			top: (item.y - item.height / 2) / height,
			bottom: (item.y + item.height / 2) / height,
		}),
	);

/**
 * Where all that was put on a photo lies after an edit: what goes out of sight is gone, and what
 * the edit puts there is added.
 */
export function placesAfter(
	places: readonly PlaceOnPhoto[],
	{ collage, shape, texts }: PhotoEdit,
): PlaceOnPhoto[] {
	let moved = [...places];
	if (collage) {
		const [own, other] = collage.photos;
		// Beside others, only a part of it may be seen.
		moved = own && !other ? moved.map((place) => within(own.cell, place)) : [];
	}
	if (shape) moved = moved.map((place) => shaped(shape, place));
	return [...moved, ...(texts ? placesOf(texts) : [])].filter(
		({ left, top, right, bottom }) =>
			right > 0 && bottom > 0 && left < 1 && top < 1,
	);
}

const within = (
	cell: { left: number; top: number; width: number; height: number },
	{ left, top, right, bottom }: PlaceOnPhoto,
): PlaceOnPhoto => ({
	left: cell.left + left * cell.width,
	right: cell.left + right * cell.width,
	top: cell.top + top * cell.height,
	bottom: cell.top + bottom * cell.height,
});

function shaped(shape: PhotoShape, place: PlaceOnPhoto): PlaceOnPhoto {
	const width = shape.cropRight - shape.cropLeft;
	const height = shape.cropBottom - shape.cropTop;
	let { left, top, right, bottom } = within(
		{
			left: -shape.cropLeft / width,
			top: -shape.cropTop / height,
			width: 1 / width,
			height: 1 / height,
		},
		place,
	);
	if (shape.mirrored) [left, right] = [1 - right, 1 - left];
	for (let turn = 0; turn < shape.quarterTurns; turn++)
		[left, top, right, bottom] = [1 - bottom, left, 1 - top, right];
	return { left, top, right, bottom };
}
