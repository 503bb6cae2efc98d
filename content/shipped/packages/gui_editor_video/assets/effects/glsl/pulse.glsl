// The picture beats like a heart, with a short glow on each beat.
vec4 effect(vec2 uv) {
	float beat = fract(uTime * 1.15);
	float push = (exp(-9.0 * beat) + 0.6 * exp(-9.0 * abs(beat - 0.24))) * uIntensity;
	vec2 from = (uv - 0.5) / (1.0 + 0.09 * push);
	vec4 color = getVideoColor(from + 0.5);
	vec3 trail = color.rgb;
	for (int i = 1; i <= 5; i++) trail += getVideoColor(from * (1.0 - 0.022 * float(i) * push) + 0.5).rgb;
	vec3 seen = mix(color.rgb, trail / 6.0, min(push, 1.0) * 0.7) * (1.0 + 0.2 * push);
	return vec4(seen, color.a);
}
