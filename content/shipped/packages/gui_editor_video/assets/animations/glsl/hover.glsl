// Hovers as if it had no weight.
vec4 animate(vec2 uv) {
	float strength = smoothstep(0.0, 0.5, 1.0 - time);
	vec2 drift = vec2(0.018 * sin(uSeconds * 1.7), 0.04 * sin(uSeconds * 2.6)) * strength;
	vec2 place = turned(roundFrom(uv) - drift * uShare, 0.03 * sin(uSeconds * 2.1) * strength);
	return getHeldColor(backFrom(place));
}
