/** One in so many pixels tells how light a picture is. */
const lookedAt = 7;
/** What is darker than this tells nothing. */
const leastLightLevel = 12;
/** Smaller changes are noise, and larger ones another scene. */
const leastChange = 0.02;
const mostChange = 0.5;

export type Gains = readonly [red: number, green: number, blue: number];

/**
 * How many times lighter a picture is than its scene mostly is: cameras darken it as soon as
 * something bright comes by. `scene` is see-through where it isn't known.
 */
export function lightGains(
	data: Uint8ClampedArray,
	scene: Uint8ClampedArray,
): Gains {
	return [0, 1, 2].map((part) => {
		const times: number[] = [];
		for (let at = 0; at < data.length; at += 4 * lookedAt) {
			const usual = scene[at + part] as number;
			if ((scene[at + 3] as number) < 250 || usual < leastLightLevel) continue;
			times.push((data[at + part] as number) / usual);
		}
		const gain = times.sort((a, b) => a - b)[times.length >> 1] ?? 1;
		const change = Math.abs(gain - 1);
		return change < leastChange || change > mostChange ? 1 : gain;
	}) as unknown as Gains;
}
