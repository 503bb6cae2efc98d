/**
 * Turns the fraction of a movement's time into how far it has come, by a named curve. A few curves
 * that start slowly are the base; outOf and inOutOf derive the others from them, and ease looks
 * one up in the table. The derived ones count on a base that leads from 0 to 1.
 */
type Curve = (x: number) => number;

/** Runs a curve that starts slowly the other way round: it ends slowly. */
const outOf =
	(easeIn: Curve): Curve =>
	(x) =>
		1 - easeIn(1 - x);

/**
 * Both halves meet at 0.5, since the base curve ends at 1. With the third power, 0.25 gives 0.5 **
 * 3 / 2 = 0.0625.
 */
const inOutOf =
	(easeIn: Curve): Curve =>
	(x) =>
		x < 0.5 ? easeIn(2 * x) / 2 : 1 - easeIn(2 - 2 * x) / 2;

const sine: Curve = (x) => 1 - Math.cos((x * Math.PI) / 2);
const power =
	(exponent: number): Curve =>
	(x) =>
		x ** exponent;
/**
 * The power alone would start at 2 ** -10 instead of 0.
 */
const expo: Curve = (x) => (x <= 0 ? 0 : 2 ** (10 * x - 10));
const circ: Curve = (x) => 1 - Math.sqrt(Math.max(0, 1 - x * x));

const overshoot = 1.70158;
/**
 * Falls below 0 before it rises: at 0.5 it is about -0.088 for an overshoot of 1.70158.
 */
const back =
	(s: number): Curve =>
	(x) =>
		(s + 1) * x ** 3 - s * x ** 2;

/**
 * The ends are set by hand, because the wave is not quite 0 at the start.
 */
const elastic =
	(period: number): Curve =>
	(x) =>
		x <= 0 || x >= 1
			? Math.min(Math.max(x, 0), 1)
			: -(2 ** (10 * x - 10)) *
				Math.sin(((x - 1 - period / 4) * 2 * Math.PI) / period);

/**
 * Four parabolas that touch at their ends; the first reaches 1 at 1 / 2.75, as 2.75 ** 2 is
 * 7.5625.
 */
const bounceOut: Curve = (x) => {
	const strength = 7.5625;
	const width = 2.75;
	if (x < 1 / width) return strength * x * x;
	if (x < 2 / width) return strength * (x - 1.5 / width) ** 2 + 0.75;
	if (x < 2.5 / width) return strength * (x - 2.25 / width) ** 2 + 0.9375;
	return strength * (x - 2.625 / width) ** 2 + 0.984375;
};
const bounce = outOf(bounceOut);

/** Every easing by its stored name, in the order in which pickers list them. */
export const easings = {
	linear: (x: number) => x,
	easeInSine: sine,
	easeOutSine: outOf(sine),
	easeInOutSine: inOutOf(sine),
	easeInQuad: power(2),
	easeOutQuad: outOf(power(2)),
	easeInOutQuad: inOutOf(power(2)),
	easeInCubic: power(3),
	easeOutCubic: outOf(power(3)),
	easeInOutCubic: inOutOf(power(3)),
	easeInQuart: power(4),
	easeOutQuart: outOf(power(4)),
	easeInOutQuart: inOutOf(power(4)),
	easeInQuint: power(5),
	easeOutQuint: outOf(power(5)),
	easeInOutQuint: inOutOf(power(5)),
	easeInExpo: expo,
	easeOutExpo: outOf(expo),
	easeInOutExpo: inOutOf(expo),
	easeInCirc: circ,
	easeOutCirc: outOf(circ),
	easeInOutCirc: inOutOf(circ),
	easeInBack: back(overshoot),
	easeOutBack: outOf(back(overshoot)),
	easeInOutBack: inOutOf(back(overshoot * 1.525)),
	easeInElastic: elastic(0.3),
	easeOutElastic: outOf(elastic(0.3)),
	easeInOutElastic: inOutOf(elastic(0.45)),
	easeInBounce: bounce,
	easeOutBounce: bounceOut,
	easeInOutBounce: inOutOf(bounce),
} satisfies Record<string, Curve>;

export type KeyframeEasing = keyof typeof easings;

export const keyframeEasings = Object.keys(easings) as KeyframeEasing[];

/** How far a movement has come, from 0 to 1, at a fraction of its time. */
export function ease(name: string | undefined, fraction: number): number {
	// Unknown names run evenly. Only own keys count, or "toString" would find an inherited
	// function.
	const curve =
		name !== undefined && Object.hasOwn(easings, name)
			? easings[name as KeyframeEasing]
			: easings.linear;
	return curve(fraction);
}
