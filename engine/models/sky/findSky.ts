import { type Colors, readColors } from "../../mask/colors.ts";
import type { MaskPicture } from "../../mask/maskPicture.ts";
import { withoutEdge } from "../../mask/parts/withoutEdge.ts";
import { refineMask } from "../../mask/refine/refineMask.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import type { Size } from "../../render/placement.ts";
import { featuresOf } from "../answers/pictureFeatures.ts";
import type { Models, OnLoading } from "../models.ts";
import { drawnSize } from "../pictures/drawnSize.ts";
import { isVague, outlineSky } from "./outlineSky.ts";
import { skyAnywhere, skySigns } from "./skySigns.ts";
import { withBrightSpots } from "./withBrightSpots.ts";
import { withoutDoubt } from "./withoutDoubt.ts";
import { withSkyBetweenLeaves } from "./withSkyBetweenLeaves.ts";

/** The model knows a picture by so many cells a side, and each of them by so many numbers. */
const featureCells = 64;
const featureNumbers = 256;
/** At a picture's very edge it is no good: so many of its cells. */
const badEdgeCells = 1;
const edgeDoubtPixels = 4;
/** Darker photos were taken at night: lamps light them, and no other sky becomes them. */
const leastDayLight = 0.27;
/** … unless their sky is as bright as this: then only the ground is in the shade, or was exposed too briefly. */
const brightSkyLight = 0.5;
/** A darker sky than this is one at night, however bright the ground is. */
const leastDaySkyLight = 0.1;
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
	const likely = withoutEdge(likelySky(features, picture), badEdgeCells);
	const sky = await outlineSky(picture, features, likely, models);
	if (!sky) return "notFound";
	const colors = readColors(picture, sky);
	if (!isByDay(colors, sky)) return "notByDay";
	const whole = withoutDoubt(colors, withBrightSpots(colors, sky), likely);
	if (isVague(whole)) return "notFound";
	const all = withSkyBetweenLeaves(colors, whole, likely);
	return refineMask(picture, all, edgeDoubtPixels, "sky");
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
	const skyLight = lightAt(colors, sky);
	return (
		(lightAt(colors, all) > leastDayLight || skyLight > brightSkyLight) &&
		skyLight > leastDaySkyLight &&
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
	const { width, height } = drawnSize(picture, featureCells);
	const shares = new Float32Array(width * height);
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			let signs =
				skyAnywhere + (skySigns[featureNumbers] as number) * (y / height);
			for (let number = 0; number < featureNumbers; number++)
				signs +=
					(skySigns[number] as number) *
					(features[
						number * featureCells ** 2 + y * featureCells + x
					] as number);
			shares[at] = 1 / (1 + Math.exp(-signs));
		}
	return { width, height, shares };
}
