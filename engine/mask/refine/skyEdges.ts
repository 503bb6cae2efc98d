import type { Colors } from "../colors.ts";
import { decideHaze } from "./decideHaze.ts";
import {
	guidedFilter,
	type LinearModel,
	smoothness,
	stillRadius,
} from "./guidedFilter.ts";
import { skyAboveHorizon } from "./skyAboveHorizon.ts";
import { skyThroughGaps } from "./skyThroughGaps.ts";
import { thingsBeforeSky } from "./thingsBeforeSky.ts";
import { unlikeSky } from "./unlikeSky.ts";

/** What is unlike the sky around it is none, however sure the model may be. */
export function skyModel(
	colors: Colors,
	shares: Float32Array,
	unmixed: Float32Array,
): LinearModel {
	const seen = unlikeSky(colors, shares);
	const whole = skyThroughGaps(unmixed, shares, seen.unlike, colors);
	const things = thingsBeforeSky(colors, seen, shares, whole);
	const sky = whole.map((share, at) =>
		Math.min(share, 1 - (things[at] as number)),
	);
	const above = skyAboveHorizon(sky, shares, colors);
	const model = decideHaze(
		guidedFilter(colors, above, stillRadius, smoothness.still),
		colors,
	);
	// Where sky, sea and a sail meet, their colours can't tell them apart all at once.
	const rest = things.map((share) => 1 - Math.max(0, 2 * share - 1));
	return model.map((part) =>
		part.map((value, at) => value * (rest[at] as number)),
	) as LinearModel;
}
