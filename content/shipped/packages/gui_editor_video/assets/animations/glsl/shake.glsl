// Trembles until it rests.
vec4 animate(vec2 uv) {
	float strength = (1.0 - time) * min(time * 9.0, 1.0) * 0.045;
	vec2 jolt = vec2(sin(uSeconds * 67.0), cos(uSeconds * 53.0)) * strength;
	return getHeldColor((uv - 0.5) * (1.0 - 2.0 * strength) + 0.5 + jolt);
}
