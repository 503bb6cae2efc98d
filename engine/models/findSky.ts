import { type Colors, readColors } from "../mask/colors.ts";
import type { MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import type { Size } from "../render/placement.ts";
import { withBrightSpots } from "./brightSpots.ts";
import { drawnSize } from "./drawnSize.ts";
import type { Models, OnLoading } from "./models.ts";
import { featuresOf } from "./objectAt.ts";
import { isVague, outlineSky } from "./outlineSky.ts";
import { skyAnywhere, skySigns } from "./skySigns.ts";
import { withGaps } from "./withGaps.ts";
import { withoutEdge } from "./withoutEdge.ts";

/** The model knows a picture by so many cells a side, and each of them by so many numbers. */
const cells = 64;
const numbers = 256;
/** At a picture's very edge it is no good: so many of its cells. */
const edge = 1;
const doubt = 4;
/** Darker photos were taken at night: lamps light them, and no other sky becomes them. */
const day = 0.27;
/** … and so were those with a darker sky, however bright the ground is. */
const daySky = 0.1;
/**
 * By day, hardly any of a sky is redder than green or blue by so much. In the evening, its light
 * stays on things, in water and in the air above the horizon, where no other sky goes with it.
 */
const evening = { overGreen: 0.06, overBlue: 0.2, share: 0.04 };

/** There is none that is clear to see, or no other one suits the light in the photo. */
export type NoOtherSky = "notFound" | "notByDay";

/** The sky of a photo, also between branches, or why it can't become another one. */
export async function findSky(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<MaskPicture | NoOtherSky> {
	const features = await featuresOf(picture, models, onLoading);
	const likely = withoutEdge(likelySky(features, picture), edge);
	const sky = await outlineSky(picture, features, likely, models);
	if (!sky) return "notFound";
	const colors = readColors(picture, sky);
	if (!isByDay(colors, sky)) return "notByDay";
	const whole = withBrightSpots(colors, sky);
	if (isVague(whole)) return "notFound";
	const all = withGaps(colors, whole, likely);
	return refineMask(picture, all, doubt, "sky");
}

/** Whether the sun shone when the photo was taken, and not only its last light. */
function isByDay(colors: Colors, { shares }: RoughMask): boolean {
	const { red, green, blue } = colors;
	const all = [...shares.keys()];
	const sky = all.filter((at) => (shares[at] as number) > 0.5);
	const glow = sky.filter((at) => {
		const own = red[at] as number;
		return (
			own - (green[at] as number) > evening.overGreen ||
			own - (blue[at] as number) > evening.overBlue
		);
	});
	return (
		lightAt(colors, all) > day &&
		lightAt(colors, sky) > daySky &&
		glow.length < evening.share * sky.length
	);
}

const lightAt = ({ red, green, blue }: Colors, places: readonly number[]) =>
	places.reduce(
		(sum, at) =>
			sum +
			0.21 * (red[at] as number) +
			0.72 * (green[at] as number) +
			0.07 * (blue[at] as number),
		0,
	) / places.length;

/** How likely each cell shows a sky. */
function likelySky(features: Float32Array, picture: Size): RoughMask {
	const { width, height } = drawnSize(picture, cells);
	const shares = new Float32Array(width * height);
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			let signs = skyAnywhere + (skySigns[numbers] as number) * (y / height);
			for (let number = 0; number < numbers; number++)
				signs +=
					(skySigns[number] as number) *
					(features[number * cells ** 2 + y * cells + x] as number);
			shares[at] = 1 / (1 + Math.exp(-signs));
		}
	return { width, height, shares };
}
