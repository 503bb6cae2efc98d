// Its colours jump apart on every beat.
vec4 animate(vec2 uv) {
	float beat = exp(-5.0 * fract(uSeconds * 2.4)) * smoothstep(0.0, 0.25, 1.0 - time);
	vec2 from = (uv - 0.5) / (1.0 + 0.06 * beat);
	float parting = 0.045 * beat * uShare;
	vec4 color = getHeldColor(from + 0.5);
	vec4 red = getHeldColor(from + 0.5 + vec2(parting, 0.0));
	vec4 blue = getHeldColor(from + 0.5 - vec2(parting, 0.0));
	return vec4(red.r, color.g, blue.b, max(color.a, max(red.a, blue.a)));
}
