// Beats like a heart.
vec4 animate(vec2 uv) {
	float beat = fract(uSeconds * 1.3);
	float push = exp(-80.0 * pow(beat - 0.12, 2.0)) + 0.65 * exp(-80.0 * pow(beat - 0.4, 2.0));
	float strength = smoothstep(0.0, 0.2, 1.0 - time);
	return getHeldColor((uv - 0.5) / (1.0 + 0.14 * push * strength) + 0.5);
}
