/** Where light comes from: to the viewer's right, down, and from before the photo. */
type Direction = readonly [x: number, y: number, z: number];

export interface Lamp {
	from: Direction;
	/** "#rrggbb" */
	color: string;
	/** 1 is as bright as the photo itself. */
	light: number;
}

/** GLSL for adding light up as it is, not as photos note it down. */
export const lightShader = `
vec3 toLight(vec3 color) {
	return mix(color / 12.92, pow((color + 0.055) / 1.055, vec3(2.4)), step(0.04045, color));
}
// Bright places stay below white, and keep their colour.
vec3 fromLight(vec3 light) {
	float most = max(max(light.r, light.g), light.b);
	float seen = most < 0.6 ? most : 0.6 + 0.4 * (1.0 - exp((0.6 - most) / 0.4));
	light *= seen / max(most, 1e-4);
	light = mix(light, vec3(seen), smoothstep(0.9, 2.5, most) * 0.5);
	return mix(light * 12.92, 1.055 * pow(light, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, light));
}
`;

export function unit([x, y, z]: Direction): [number, number, number] {
	const length = Math.hypot(x, y, z) || 1;
	return [x / length, y / length, z / length];
}

/** Its red, green and blue as a lamp sends them. */
export function lightOf(lamp?: Omit<Lamp, "from">): [number, number, number] {
	if (!lamp) return [0, 0, 0];
	const channel = (at: number) =>
		(Number.parseInt(lamp.color.slice(at, at + 2), 16) / 255) ** 2.2 *
		lamp.light;
	return [channel(1), channel(3), channel(5)];
}
