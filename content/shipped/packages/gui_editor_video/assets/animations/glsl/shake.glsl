// Trembles until it rests.
vec4 animate(vec2 uv) {
	float strength = (1.0 - time) * min(time * 8.0, 1.0) * 0.05;
	vec2 offset = vec2(sin(time * 71.0), cos(time * 53.0)) * strength;
	return getVideoColor((uv - 0.5) * (1.0 - 2.0 * strength) + 0.5 + offset);
}
