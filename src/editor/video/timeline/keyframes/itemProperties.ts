import {
	pictureValues,
	soundValues,
} from "../../../../../protocol/itemValues.ts";
import type { TrackName } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { amount, balance, type ValueRange } from "../../../../ui/valueRange.ts";

/** A value of timeline items that the user can change. */
interface ItemProperty {
	read: (item: TimelineItem) => number;
	/** The item's fields that hold another value. */
	write: (item: TimelineItem, value: number) => Partial<TimelineItem>;
	/** What a slider offers. Places and sizes have none: they are changed on the picture. */
	range?: ValueRange;
	/** The tracks on which keyframes animate it; elsewhere it holds throughout. */
	keyframesOn: readonly TrackName[];
}

type NumberField = {
	[Name in keyof TimelineItem]-?: TimelineItem[Name] extends number
		? Name
		: never;
}[keyof TimelineItem];

const field = (
	name: NumberField,
	{
		range,
		keyframesOn,
	}: { range: ValueRange; keyframesOn: readonly TrackName[] },
): ItemProperty => ({
	read: (item) => item[name],
	write: (_item, value) => ({
		[name]: range.step ? value : Math.round(value),
	}),
	range,
	keyframesOn,
});

const box = (name: keyof TimelineItem["box"]): ItemProperty => ({
	read: (item) => item.box[name],
	write: (item, value) => ({ box: { ...item.box, [name]: value } }),
	keyframesOn: ["videoOverlayClips", "textClips"],
});

const canvas = (
	name: "positionX" | "positionY" | "scale" | "rotation",
): ItemProperty => ({
	read: (item) => item.canvasTransform[name],
	write: (item, value) => ({
		canvasTransform: { ...item.canvasTransform, [name]: value },
	}),
	keyframesOn: ["videoClips"],
});

const tune = (property: string, range: ValueRange): ItemProperty => {
	const name = tuneValueName(property);
	return {
		read: (item) => item.tuneValues?.[name] ?? 0,
		write: (item, value) => ({
			tuneValues: { ...item.tuneValues, [name]: Math.round(value) },
		}),
		range,
		keyframesOn: ["filterClips"],
	};
};

/** The name of an adjustment among an item's tune values. */
export function tuneValueName(property: string): string {
	return property === "warmth" ? "warmness" : property;
}

const tunes = {
	brightness: balance,
	contrast: balance,
	hue: balance,
	saturation: balance,
	warmth: balance,
	blur: amount,
	sharpness: amount,
};
const colors = { colorRed: balance, colorGreen: balance, colorBlue: balance };

function each<Name extends string, Entry>(
	table: Readonly<Record<Name, Entry>>,
	toProperty: (name: NoInfer<Name>, entry: Entry) => ItemProperty,
): Record<Name, ItemProperty> {
	const properties = {} as Record<Name, ItemProperty>;
	for (const name in table) properties[name] = toProperty(name, table[name]);
	return properties;
}

/**
 * Every value that tools change and keyframes animate, by the name that keyframes store, in
 * the order in which a new keyframe gets them.
 */
export const itemProperties = {
	...each(soundValues, field),
	posX: box("posX"),
	posY: box("posY"),
	sizeW: box("sizeW"),
	sizeH: box("sizeH"),
	rotation: box("rotation"),
	...each(pictureValues, field),
	canvasPosX: canvas("positionX"),
	canvasPosY: canvas("positionY"),
	canvasScale: canvas("scale"),
	canvasRotation: canvas("rotation"),
	intensity: field("filterIntensity", {
		range: { min: 0, max: 100, neutral: 100, unit: "%" },
		keyframesOn: ["filterClips"],
	}),
	...each(tunes, tune),
	...each(colors, tune),
} satisfies Record<string, ItemProperty>;

export type PropertyName = keyof typeof itemProperties;

export const tuneProperties = Object.keys(tunes) as PropertyName[];
export const colorProperties = Object.keys(colors) as PropertyName[];

/** Stored projects may name properties that nobody knows. */
export function itemProperty(name: string): ItemProperty | undefined {
	return Object.hasOwn(itemProperties, name)
		? itemProperties[name as PropertyName]
		: undefined;
}
