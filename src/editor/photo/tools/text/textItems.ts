import type { PhotoTexts } from "../../../../../engine/photo/drawTexts.ts";

/** A box with words on a photo; places are fractions of the photo. */
export interface TextItem {
	readonly id: number;
	readonly text: string;
	/** The style's name. */
	readonly fontName?: string;
	readonly effectCode?: string;
	readonly left: number;
	readonly top: number;
	readonly right: number;
	readonly bottom: number;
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

/** Where a first box begins: in the middle, or below or above words that lie there already. */
const tops = [0.375, 0.605, 0.145] as const;

/** The first box, half as wide and a quarter as high as the photo. */
export function firstBox(texts: readonly PhotoTexts[]) {
	const isFree = (top: number) =>
		!texts.some((photo) =>
			photo.items.some(({ x, y, width, height }) => {
				const across = Math.abs(x / photo.width - 0.5);
				const down = Math.abs(y / photo.height - (top + 0.125));
				// Words don't reach the sides of their boxes.
				return (
					across < width / photo.width / 2 + 0.2 &&
					down < height / photo.height / 2 + 0.1
				);
			}),
		);
	const top = tops.find(isFree) ?? tops[0];
	return { left: 0.25, right: 0.75, top, bottom: top + 0.25 };
}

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

/** Another box like the selected one, a little further down; `shift` is 20 pixels each way. */
export function addTextItemAfterSelected(
	state: TextItems,
	shift: { x: number; y: number },
): TextItems {
	const item = state.items[state.selected];
	if (!item) return state;
	return addTextItem(state, {
		...item,
		text: "",
		left: item.left + shift.x,
		right: item.right + shift.x,
		top: item.top + shift.y,
		bottom: item.bottom + shift.y,
	});
}

export function removeTextItemAt(state: TextItems, index: number): TextItems {
	const items = state.items.filter((_, i) => i !== index);
	return { items, selected: Math.min(state.selected, items.length - 1) };
}

/** Keeps a moved box inside the photo, as large as it is. */
export function keepInside(
	box: Pick<TextItem, "left" | "top" | "right" | "bottom">,
) {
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
