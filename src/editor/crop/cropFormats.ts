import type { IconName } from "../../ui/icons/drawings.ts";

/** The shapes that a picture is cropped to, in their order: width by height. */
export const cropFormats = {
	free: undefined,
	story: 9 / 16,
	portrait: 3 / 4,
	oneOne: 1,
	threeFour: 3 / 4,
	sixteenNine: 16 / 9,
	fiveFour: 5 / 4,
	oneTwo: 1 / 2,
	twoThree: 2 / 3,
	fourThree: 4 / 3,
	nineTwenty: 9 / 20,
	threeTwo: 3 / 2,
} as const satisfies Partial<Record<IconName, number | undefined>>;

export type CropFormat = keyof typeof cropFormats;

/** What a format becomes when the picture is turned by a quarter; free where it has no name. */
export function lyingFormat(format: CropFormat): CropFormat {
	const ratio = cropFormats[format];
	const names = Object.keys(cropFormats) as CropFormat[];
	const lying = names.find((name) => ratio && cropFormats[name] === 1 / ratio);
	return lying ?? "free";
}
