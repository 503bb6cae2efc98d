import { readColors } from "../../../mask/colors.ts";
import { readMask } from "../../../mask/maskPicture.ts";
import { type Lamp, lightOf, unit } from "./lamp.ts";
import type { LightPlan } from "./relight.ts";

const size = { width: 48, height: 48 };
/** So dark may new light make things, from 0 to 1: who stands before the rest, and what is behind. */
const darkest = { subject: 0.12, behind: 0.03 };
const mostGain = 3.5;

type Fitted = Pick<LightPlan, "own" | "behind" | "lamps">;

/** The same light, so much brighter that a dark photo gets no darker by it. */
export function keepVisible<Plan extends Fitted>(
	plan: Plan,
	photo: ImageBitmap,
	mask: OffscreenCanvas,
): Plan {
	const { own, behind, lamps } = plan;
	const seen = brightness(photo, mask);
	const fallen = lamps.reduce(
		(sum, lamp) => sum + shine(lamp) * frontShare(lamp),
		shine(own),
	);
	const gain = (now: number, least: number, light: number) =>
		Math.max(1, Math.min(mostGain, Math.min(1, least / now) / light));
	const onSubject = gain(seen.subject, darkest.subject, fallen);
	const onRest = gain(seen.behind, darkest.behind, shine(behind));
	const brighter = <Light extends { light: number }>(
		by: number,
		of: Light,
	) => ({
		...of,
		light: of.light * by,
	});
	return {
		...plan,
		own: brighter(onSubject, own),
		behind: brighter(onRest, behind),
		lamps: lamps.map((lamp) => brighter(onSubject, lamp)),
	};
}

function shine(lamp: { color: string; light: number }): number {
	const [red, green, blue] = lightOf(lamp);
	return 0.21 * red + 0.72 * green + 0.07 * blue;
}

/** How much of a lamp's light falls on what looks at the viewer. */
function frontShare({ from }: Lamp): number {
	const lit = Math.max(0, unit(from)[2] * 0.85 + 0.15);
	return lit * (lit * 0.4 + 0.6);
}

/** How bright a photo is on its subject and behind it, from 0 to 1. */
function brightness(photo: ImageBitmap, mask: OffscreenCanvas) {
	const { green } = readColors(photo, size);
	const { alpha } = readMask(mask, size);
	const mean = (weightAt: (at: number) => number) => {
		let [sum, weights] = [0, 1e-3];
		for (const [at, value] of green.entries()) {
			sum += weightAt(at) * value ** 2.2;
			weights += weightAt(at);
		}
		return Math.max(1e-3, sum / weights);
	};
	return {
		subject: mean((at) => (alpha[at] as number) / 255),
		behind: mean((at) => 1 - (alpha[at] as number) / 255),
	};
}
