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
// Bright places stay below white. Pale ones lose their colour there, strong colours keep it.
vec3 fromLight(vec3 light) {
	float most = max(max(light.r, light.g), light.b);
	float seen = most < 0.6 ? most : 0.6 + 0.4 * (1.0 - exp((0.6 - most) / 0.4));
	light *= seen / max(most, 1e-4);
	float pale = min(min(light.r, light.g), light.b) / max(seen, 1e-4);
	light = mix(light, vec3(seen), smoothstep(0.9, 2.5, most) * pale);
	return mix(light * 12.92, 1.055 * pow(light, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, light));
}
float greyOf(vec3 light) { return max(dot(light, vec3(0.21, 0.72, 0.07)), 1e-4); }
// Coloured light shows on what is bright: all over the shadows it would be a veil. A blue sky
// stays one: tinted, it would turn brown.
vec3 litBy(vec3 light, vec3 seen) {
	float bright = 0.35 + 0.65 * smoothstep(0.1, 0.6, greyOf(seen));
	float blue = clamp((seen.b - seen.r) * 3.0, 0.0, 1.0);
	vec3 tint = pow(light / greyOf(light), vec3(bright * (1.0 - 0.7 * blue)));
	// Whatever its colour, a surface throws back some of a strongly coloured light as it came.
	vec3 own = toLight(seen);
	float most = max(max(light.r, light.g), light.b);
	float colored = 1.0 - min(min(light.r, light.g), light.b) / max(most, 1e-4);
	own = mix(own, vec3(greyOf(own)), 0.45 * pow(colored, 4.0));
	return own * tint / greyOf(tint) * greyOf(light);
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
