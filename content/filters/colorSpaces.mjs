// Colours as light, and as the eye sees them. All values run from 0 to 1.

export const toLight = (x) =>
	x <= 0.04045 ? x / 12.92 : ((x + 0.055) / 1.055) ** 2.4;

export const fromLight = (x) =>
	x <= 0.0031308 ? x * 12.92 : 1.055 * x ** (1 / 2.4) - 0.055;

/** Lightness, then how far from grey towards red and towards yellow (OKLab). */
export function toPerceived([r, g, b]) {
	const l = Math.cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b);
	const m = Math.cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b);
	const s = Math.cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b);
	return [
		0.2104542553 * l + 0.793617785 * m - 0.0040720468 * s,
		1.9779984951 * l - 2.428592205 * m + 0.4505937099 * s,
		0.0259040371 * l + 0.7827717662 * m - 0.808675766 * s,
	];
}

function fromPerceived([lightness, a, b]) {
	const l = (lightness + 0.3963377774 * a + 0.2158037573 * b) ** 3;
	const m = (lightness - 0.1055613458 * a - 0.0638541728 * b) ** 3;
	const s = (lightness - 0.0894841775 * a - 1.291485548 * b) ** 3;
	return [
		4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s,
		-1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s,
		-0.0041960863 * l - 0.7034186147 * m + 1.707614701 * s,
	];
}

/**
 * The light of a perceived colour. One that no screen can show moves towards grey until
 * one can, so that neighbours stay neighbours.
 */
export function visibleLight([lightness, a, b]) {
	const level = Math.min(1, Math.max(0, lightness));
	const grey = 0.5;
	const at = (part) =>
		fromPerceived([grey + (level - grey) * part, a * part, b * part]);
	const isVisible = (light) => light.every((x) => x > -0.0005 && x < 1.0005);
	const light = at(1);
	if (isVisible(light)) return light;
	let [most, least] = [1, 0];
	for (let i = 0; i < 14; i++) {
		const part = (most + least) / 2;
		if (isVisible(at(part))) least = part;
		else most = part;
	}
	return at(least);
}
