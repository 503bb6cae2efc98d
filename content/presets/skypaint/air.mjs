// The colours of a clear sky: sunlight that the air, its dust and its ozone scatter or swallow.
// Lengths are in kilometres, places are [across, up, away], directions have the length 1.

const earth = 6371;
const top = 80;
const rayleigh = [5.8e-3, 13.5e-3, 33.1e-3];
const ozone = [0.65e-3, 1.88e-3, 0.085e-3];
/** Light that was scattered more than once comes from everywhere. */
const again = 0.35;

const dot = (a, b) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];

/** How far it is from a height to another one, by the sine of the way's slope; the earth is round. */
export function reach(height, target, slope) {
	const from = earth + height;
	const to = earth + target;
	const inside = (from * slope) ** 2 + to * to - from * from;
	return inside < 0 ? 0 : -from * slope + Math.sqrt(inside);
}

/** The height and the sine of the slope after some way. */
function after(height, slope, way) {
	const from = earth + height;
	const far = Math.sqrt(from * from + way * way + 2 * from * way * slope);
	return [far - earth, (from * slope + way) / far];
}

const dustAt = (height) => Math.exp(-height / 1.2);
const airAt = (height) => Math.exp(-height / 8);
const ozoneAt = (height) => Math.max(0, 1 - Math.abs(height - 25) / 15);

/** What is left of light that comes from outside, by colour. */
export function sunlightAt(height, slope, haze) {
	// Behind the earth, but its edge is soft.
	const horizon = -Math.sqrt(Math.max(0, 1 - (earth / (earth + height)) ** 2));
	const isUp = Math.min(1, Math.max(0, (slope - horizon + 0.004) / 0.008));
	if (!isUp) return [0, 0, 0];
	const length = reach(height, top, slope);
	let [air, dust, gas] = [0, 0, 0];
	const steps = 24;
	for (let step = 0; step < steps; step++) {
		// Most of it lies low.
		const [from, to] = [step / steps, (step + 1) / steps].map(
			(at) => at * at * length,
		);
		const [high] = after(height, slope, (from + to) / 2);
		air += airAt(high) * (to - from);
		dust += dustAt(high) * (to - from);
		gas += ozoneAt(high) * (to - from);
	}
	return rayleigh.map(
		(each, color) =>
			isUp * Math.exp(-each * air - haze * 1.1 * dust - ozone[color] * gas),
	);
}

/** The colour of the sky in a direction. */
export function skyIn(direction, sun, haze) {
	const slope = Math.max(direction[1], 0.002);
	const length = reach(0.2, top, slope);
	const cosine = dot(direction, sun);
	const airPhase = (3 / (16 * Math.PI)) * (1 + cosine * cosine);
	const g = 0.78;
	const dustPhase =
		(1 - g * g) / (4 * Math.PI) / (1 + g * g - 2 * g * cosine) ** 1.5;
	const light = [0, 0, 0];
	let [air, dust, gas] = [0, 0, 0];
	const steps = 40;
	for (let step = 0; step < steps; step++) {
		const [from, to] = [step / steps, (step + 1) / steps].map(
			(at) => at * at * length,
		);
		const [high] = after(0.2, slope, (from + to) / 2);
		const way = to - from;
		const [airHere, dustHere] = [airAt(high) * way, dustAt(high) * way];
		air += airHere;
		dust += dustHere;
		gas += ozoneAt(high) * way;
		const lit = sunlightAt(high, sun[1], haze);
		for (let color = 0; color < 3; color++) {
			const left = Math.exp(
				-rayleigh[color] * air - haze * 1.1 * dust - ozone[color] * gas,
			);
			const scattered = rayleigh[color] * airHere;
			light[color] +=
				left *
				(lit[color] * (scattered * airPhase + haze * dustHere * dustPhase) +
					again *
						(scattered + haze * dustHere) *
						(0.08 * lit[color] + 0.004 * Math.max(0, sun[1] + 0.2)));
		}
	}
	return light;
}
