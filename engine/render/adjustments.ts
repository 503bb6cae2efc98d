/** Strengths of the tune and colour sliders, each from -1 (or 0) to 1. */
export interface Adjustments {
	brightness: number;
	contrast: number;
	hue: number;
	saturation: number;
	warmth: number;
	blur: number;
	sharpness: number;
	colorRed: number;
	colorGreen: number;
	colorBlue: number;
	/** From 0 to 1. */
	opacity: number;
}

/**
 * Slider values by name as strengths: most sliders run from -50 to 50, blur and
 * sharpness from 0 to 100. Undefined when they change nothing.
 */
export function adjustmentsOf(
	values: Readonly<Record<string, number>>,
	intensity: number,
): Adjustments | undefined {
	const part = (value: number | undefined, full: number) =>
		(Number(value ?? 0) / full) * intensity || 0;
	const strengths = {
		brightness: part(values.brightness, 50),
		contrast: part(values.contrast, 50),
		hue: part(values.hue, 50),
		saturation: part(values.saturation, 50),
		// Panels say "warmness", stored tracks and keyframes "warmth".
		warmth: part(values.warmth ?? values.warmness, 50),
		blur: part(values.blur, 100),
		sharpness: part(values.sharpness, 100),
		colorRed: part(values.colorRed, 50),
		colorGreen: part(values.colorGreen, 50),
		colorBlue: part(values.colorBlue, 50),
	};
	const opacity = (values.opacity ?? 100) / 100;
	const changes = Object.values(strengths).some((strength) => strength !== 0);
	return changes || opacity !== 1 ? { ...strengths, opacity } : undefined;
}
