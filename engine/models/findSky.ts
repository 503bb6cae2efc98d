import { type Colors, readColors } from "../mask/colors.ts";
import type { MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import type { Size } from "../render/placement.ts";
import { withBrightSpots } from "./brightSpots.ts";
import type { Models, OnLoading } from "./models.ts";
import { drawnSize, featuresOf } from "./objectAt.ts";
import { isVague, outlineSky } from "./outlineSky.ts";
import { skyAnywhere, skySigns } from "./skySigns.ts";
import { withoutEdge } from "./withoutEdge.ts";

/** The model knows a picture by so many cells a side, and each of them by so many numbers. */
const cells = 64;
const numbers = 256;
/** At a picture's very edge it is no good: so many of its cells. */
const edge = 1;
const doubt = 4;
/** Darker photos were taken at night: lamps light them, and no other sky becomes them. */
const day = 0.27;
/**
 * By day, hardly any of a sky is so much redder than green. In the evening, its light stays on
 * things, in water and in the air above the horizon, where no other sky goes with it.
 */
const evening = { red: 0.06, share: 0.04 };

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
	if (isNight(colors) || isEvening(colors, sky)) return "notByDay";
	const whole = withBrightSpots(colors, sky);
	if (isVague(whole)) return "notFound";
	return refineMask(picture, whole, doubt, "sky");
}

function isNight({ red, green, blue }: Colors): boolean {
	const light = [red, green, blue].map((color) =>
		color.reduce((sum, each) => sum + each / color.length, 0),
	) as [number, number, number];
	return 0.21 * light[0] + 0.72 * light[1] + 0.07 * light[2] < day;
}

function isEvening({ red, green }: Colors, { shares }: RoughMask): boolean {
	const sky = [...shares.keys()].filter((at) => (shares[at] as number) > 0.5);
	const glow = sky.filter(
		(at) => (red[at] as number) - (green[at] as number) > evening.red,
	);
	return glow.length > evening.share * sky.length;
}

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
