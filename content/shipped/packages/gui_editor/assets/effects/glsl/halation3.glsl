// Strong light goes through the film, comes back from behind, and leaves a red glow around itself.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	float turn = unevenAt(uv) * 6.2832;
	float near = 0.0;
	float far = 0.0;
	for (int i = 0; i < 24; i++) {
		float part = (float(i) + 0.5) / 24.0;
		vec2 way = sqrt(part) * vec2(cos(turn + float(i) * 2.39996), sin(turn + float(i) * 2.39996));
		near += smoothstep(0.55, 0.9, lumaOf(getVideoColor(mirrored(uv + backFrom(way * 0.02) - 0.5)).rgb));
		far += smoothstep(0.64, 0.95, lumaOf(getVideoColor(mirrored(uv + backFrom(way * 0.06) - 0.5)).rgb));
	}
	float own = smoothstep(0.5, 0.95, lumaOf(color.rgb));
	vec3 glow = vec3(1.0, 0.24, 0.07) * near / 24.0 * 1.05 + vec3(1.0, 0.36, 0.14) * far / 24.0 * 0.6;
	glow *= 1.0 - 0.88 * own;
	vec3 film = 1.0 - (1.0 - color.rgb) * (1.0 - min(glow, 1.0));
	// A print with soft lights and warm shadows.
	film = film * 0.955 + vec3(0.03, 0.022, 0.018);
	film = mix(film, film * film * (3.0 - 2.0 * film), 0.28) * vec3(1.0, 0.982, 0.945);
	return vec4(mix(color.rgb, film * color.a, uIntensity), color.a);
}
