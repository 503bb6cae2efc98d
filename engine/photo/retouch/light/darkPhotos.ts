import { readColors } from "../../../mask/colors.ts";
import { type Lamp, lightOf, unit } from "./lamp.ts";
import type { LightPlan } from "./lightPlan.ts";

const size = { width: 48, height: 48 };
/** So dark may new light make a photo, from 0 to 1. */
const darkest = 0.05;
const mostGain = 3.5;

type Fitted = Pick<LightPlan, "own" | "behind" | "lamps">;

/**
 * The same light, so much brighter that a dark photo gets no darker by it. A black dog in the
 * snow is no dark photo.
 */
export function keepVisible<Plan extends Fitted>(
	plan: Plan,
	photo: ImageBitmap,
): Plan {
	const { own, behind, lamps } = plan;
	const fallen = lamps.reduce(
		(sum, lamp) => sum + shine(lamp) * frontShare(lamp),
		shine(own),
	);
	const { green } = readColors(photo, size);
	const seen =
		green.reduce((sum, value) => sum + value ** 2.2, 1e-3) / green.length;
	const brighter = <Light extends { light: number }>(
		of: Light,
		fallen: number,
	) => {
		const gain = Math.min(1, darkest / seen) / fallen;
		return { ...of, light: of.light * Math.min(mostGain, Math.max(1, gain)) };
	};
	return {
		...plan,
		own: brighter(own, fallen),
		behind: brighter(behind, shine(behind)),
		lamps: lamps.map((lamp) => brighter(lamp, fallen)),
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
