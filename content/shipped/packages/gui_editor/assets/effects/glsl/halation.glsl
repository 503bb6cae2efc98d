// Bright places glow red at their rims, as light does inside of old film.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec3 soft = getSoftColor(uv).rgb;
	float bright = smoothstep(0.3, 0.85, lumaOf(soft));
	float own = smoothstep(0.55, 1.0, lumaOf(color.rgb));
	vec3 glow = vec3(1.0, 0.27, 0.1) * bright * (1.0 - 0.75 * own) * 1.15;
	glow += vec3(1.0, 0.7, 0.45) * bright * bright * 0.16;
	vec3 film = color.a - (color.a - color.rgb) * (1.0 - min(glow, 1.0));
	film = mix(film, film * film * (3.0 - 2.0 * film), 0.25);
	return vec4(mix(color.rgb, film, uIntensity), color.a);
}
