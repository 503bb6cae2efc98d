/** So much light is left on things before an evening sky: the sun no longer shines on them. */
const shadedLight = 0.62;
/** The farthest ground, and water there, mirrors the sky: so much light is left on it. */
const mirroredLight = 0.9;
/** So much of things' colours is that of the light, near and far. */
const glow = { near: 0.12, far: 0.7 };

/**
 * How things look before an evening sky: darker and softer, with its colours over the farthest ground.
 * `below` is the light's colour, `sky` what is mirrored, `far` from 0 to 1; all light is linear.
 */
export const eveningShader = `
vec3 colorIn(vec3 light) {
	return light / max(dot(light, vec3(0.21, 0.72, 0.07)), 0.001);
}
vec3 inEvening(vec3 light, vec3 below, vec3 sky, float far) {
	float seen = dot(light, vec3(0.21, 0.72, 0.07));
	vec3 shine = mix(below, colorIn(sky), far);
	vec3 color = mix(colorIn(light), shine, mix(${glow.near}, ${glow.far}, far));
	float left = mix(${shadedLight}, ${mirroredLight}, far) * pow(seen, 1.0 - 0.4 * far);
	return color * left / (1.0 + 0.6 * seen);
}
`;
