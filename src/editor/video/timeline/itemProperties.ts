import type { TimelineItem } from "../../../project/timelineItem.ts";
import { amount, balance, type ValueRange } from "../../../ui/valueRange.ts";

/** A value of timeline items that the user can change. */
interface ItemProperty {
	read: (item: TimelineItem) => number;
	/** The item's fields that hold another value. */
	write: (item: TimelineItem, value: number) => Partial<TimelineItem>;
	/** What a slider offers. Places and sizes have none: they are changed on the picture. */
	range?: ValueRange;
}

const share: ValueRange = { min: 0, max: 100, neutral: 100, unit: "%" };
const volume: ValueRange = { min: 0, max: 200, neutral: 100, unit: "%" };
const fade: ValueRange = { min: 0, max: 5, neutral: 0, step: 0.1, unit: "s" };

type NumberField = {
	[Name in keyof TimelineItem]-?: TimelineItem[Name] extends number
		? Name
		: never;
}[keyof TimelineItem];

const field = (name: NumberField, range: ValueRange): ItemProperty => ({
	read: (item) => item[name],
	write: (_item, value) => ({
		[name]: range.step ? value : Math.round(value),
	}),
	range,
});

const box = (name: keyof TimelineItem["box"]): ItemProperty => ({
	read: (item) => item.box[name],
	write: (item, value) => ({ box: { ...item.box, [name]: value } }),
});

const canvas = (
	name: "positionX" | "positionY" | "scale" | "rotation",
): ItemProperty => ({
	read: (item) => item.canvasTransform[name],
	write: (item, value) => ({
		canvasTransform: { ...item.canvasTransform, [name]: value },
	}),
});

const tune = (property: string, range: ValueRange): ItemProperty => {
	const name = tuneValueName(property);
	return {
		read: (item) => item.tuneValues?.[name] ?? 0,
		write: (item, value) => ({
			tuneValues: { ...item.tuneValues, [name]: Math.round(value) },
		}),
		range,
	};
};

/** The name of an adjustment among an item's tune values. */
export function tuneValueName(property: string): string {
	return property === "warmth" ? "warmness" : property;
}

/** Every value that tools change and keyframes animate, by the name that keyframes store. */
export const itemProperties = {
	opacity: field("opacity", share),
	audioVolume: field("audioVolume", volume),
	audioFadeInSec: field("audioFadeInSec", fade),
	audioFadeOutSec: field("audioFadeOutSec", fade),
	posX: box("posX"),
	posY: box("posY"),
	sizeW: box("sizeW"),
	sizeH: box("sizeH"),
	rotation: box("rotation"),
	canvasPosX: canvas("positionX"),
	canvasPosY: canvas("positionY"),
	canvasScale: canvas("scale"),
	canvasRotation: canvas("rotation"),
	intensity: field("filterIntensity", share),
	brightness: tune("brightness", balance),
	contrast: tune("contrast", balance),
	hue: tune("hue", balance),
	saturation: tune("saturation", balance),
	warmth: tune("warmth", balance),
	blur: tune("blur", amount),
	sharpness: tune("sharpness", amount),
	colorRed: tune("colorRed", balance),
	colorGreen: tune("colorGreen", balance),
	colorBlue: tune("colorBlue", balance),
} satisfies Record<string, ItemProperty>;

export type PropertyName = keyof typeof itemProperties;

/** Stored projects may name properties that nobody knows. */
export function itemProperty(name: string): ItemProperty | undefined {
	return Object.hasOwn(itemProperties, name)
		? itemProperties[name as PropertyName]
		: undefined;
}
