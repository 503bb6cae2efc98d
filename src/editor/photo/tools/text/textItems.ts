import { freePlace } from "../../../freePlace.ts";
import type { PlaceOnPhoto } from "../../session/placesOnPhoto.ts";

/** A box with words on a photo; places are fractions of the photo. */
export interface TextItem extends PlaceOnPhoto {
	readonly id: number;
	readonly text: string;
	/** The style's name. */
	readonly fontName?: string;
	readonly effectCode?: string;
	/** In radians, about the middle of the box. */
	readonly rotation: number;
	/** Closed by the user: it shows no frame. */
	readonly isFinished: boolean;
}

/** All boxes, later ones on top, and which one is selected; -1 for none. */
export interface TextItems {
	readonly items: readonly TextItem[];
	readonly selected: number;
}

export const noTextItems: TextItems = { items: [], selected: -1 };

/** In the middle, half as wide and a quarter as high as the photo. */
export const firstPlace = {
	left: 0.25,
	right: 0.75,
	top: 0.375,
	bottom: 0.625,
};

const isBlank = ({ text }: TextItem) => text.trim() === "";

let lastId = 0;

export function addTextItem(
	{ items }: TextItems,
	item: Omit<TextItem, "id" | "isFinished">,
): TextItems {
	const added = { ...item, id: ++lastId, isFinished: false };
	return { items: [...items, added], selected: items.length };
}

export function changeTextItem(
	{ items, selected }: TextItems,
	index: number,
	change: Partial<TextItem>,
): TextItems {
	return {
		selected,
		items: items.map((item, i) =>
			i === index ? { ...item, ...change } : item,
		),
	};
}

export function selectTextItem(state: TextItems, index: number): TextItems {
	if (!state.items[index]) return state;
	return {
		...changeTextItem(state, index, { isFinished: false }),
		selected: index,
	};
}

/** Closes the selected box; one without words goes away. */
export function finishSelectedTextItem(state: TextItems): TextItems {
	const { items, selected } = state;
	const item = items[selected];
	if (!item) return state;
	if (!isBlank(item))
		return changeTextItem(state, selected, { isFinished: true });
	const left = items.filter((one) => one !== item);
	const next = left.length ? Math.max(0, selected - 1) : -1;
	return { items: left, selected: next };
}

/** Another box like the selected one, beside all words that are there and those `painted` before. */
export function addTextItemAfterSelected(
	state: TextItems,
	painted: readonly PlaceOnPhoto[],
): TextItems {
	const item = state.items[state.selected];
	if (!item) return state;
	const place = freePlace([...painted, ...state.items], item);
	return addTextItem(state, { ...item, ...place, text: "" });
}

export function removeTextItemAt(state: TextItems, index: number): TextItems {
	const items = state.items.filter((_, i) => i !== index);
	return { items, selected: Math.min(state.selected, items.length - 1) };
}

/** Keeps a moved box inside the photo, as large as it is. */
export function keepInside(box: PlaceOnPhoto): PlaceOnPhoto {
	const width = box.right - box.left;
	const height = box.bottom - box.top;
	const left = Math.max(0, Math.min(box.left, 1 - width));
	const top = Math.max(0, Math.min(box.top, 1 - height));
	return { left, top, right: left + width, bottom: top + height };
}

/** Turns of an eighth hold on to what comes near them. */
export function snapTextRotation(rotation: number): number {
	const eighth = Math.PI / 4;
	const snapped = Math.round(rotation / eighth) * eighth;
	return Math.abs(rotation - snapped) < (5 * Math.PI) / 180
		? snapped
		: rotation;
}
