// How film and its print turn light into dyes.

const middleGrey = 0.18;

/**
 * The characteristic curve of one layer: a toe, a straight part and a shoulder. Black and
 * white stay where they are, and middle grey comes out `middle` times as light.
 */
export function layerCurve(contrast, middle) {
	const aim = middleGrey * middle;
	const grey = middleGrey ** contrast;
	const shoulder = (grey * (1 - aim)) / (aim - grey);
	if (!(shoulder > 0 || shoulder < -1))
		throw new Error("A layer of this contrast can't show grey like that.");
	return (light) => {
		const power = Math.max(0, light) ** contrast;
		return (power / (power + shoulder)) * (1 + shoulder);
	};
}

/**
 * Dyes are not pure, and layers hold each other back as they develop. `purity` above 0
 * makes colours deeper as they get stronger, below 0 muddier.
 */
export function mixDyes(light, purity) {
	const densities = light.map(
		(x) => -Math.log10(Math.max(x, 0) * 0.998 + 0.002),
	);
	const mean = (densities[0] + densities[1] + densities[2]) / 3;
	return densities.map(
		(density) =>
			(10 ** -Math.max(0, density + (density - mean) * purity) - 0.002) / 0.998,
	);
}
