/**
 * GLSL for changing colours as eyes see them: x how light a colour is, y from green to red,
 * z from blue to yellow. `paint` leaves see-through pixels as they are.
 */
export const labColors = `
vec3 toLab(vec3 color) {
	vec3 light = mix(color / 12.92, pow((color + 0.055) / 1.055, vec3(2.4)), step(0.04045, color));
	vec3 cones = pow(max(mat3(
		0.4122215, 0.2119035, 0.0883025,
		0.5363325, 0.6806995, 0.2817188,
		0.0514460, 0.1073970, 0.6299787) * light, 0.0), vec3(1.0 / 3.0));
	return mat3(
		0.2104543, 1.9779985, 0.0259040,
		0.7936178, -2.4285922, 0.7827718,
		-0.0040720, 0.4505937, -0.8086758) * cones;
}
vec3 fromLab(vec3 lab) {
	vec3 cones = mat3(
		1.0, 1.0, 1.0,
		0.3963378, -0.1055613, -0.0894842,
		0.2158038, -0.0638542, -1.2914855) * lab;
	vec3 light = clamp(mat3(
		4.0767417, -1.2684380, -0.0041961,
		-3.3077116, 2.6097574, -0.7034186,
		0.2309699, -0.3413194, 1.7076147) * (cones * cones * cones), 0.0, 1.0);
	return mix(light * 12.92, 1.055 * pow(light, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, light));
}
`;

export type Lab = readonly [light: number, red: number, yellow: number];

function linear(channel: number): number {
	const part = channel / 255;
	return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
}

/** The same for one colour, whose channels go to 255. */
export function labOf(red: number, green: number, blue: number): Lab {
	const [r, g, b] = [linear(red), linear(green), linear(blue)];
	const long = Math.cbrt(0.4122215 * r + 0.5363325 * g + 0.051446 * b);
	const medium = Math.cbrt(0.2119035 * r + 0.6806995 * g + 0.107397 * b);
	const short = Math.cbrt(0.0883025 * r + 0.2817188 * g + 0.6299787 * b);
	return [
		0.2104543 * long + 0.7936178 * medium - 0.004072 * short,
		1.9779985 * long - 2.4285922 * medium + 0.4505937 * short,
		0.025904 * long + 0.7827718 * medium - 0.8086758 * short,
	];
}

/** The same for one pixel of a picture's data. */
export const labAt = (data: Uint8ClampedArray, pixel: number): Lab =>
	labOf(
		data[pixel * 4] as number,
		data[pixel * 4 + 1] as number,
		data[pixel * 4 + 2] as number,
	);
