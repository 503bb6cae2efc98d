// Bright places glow red at their rims, as light does inside of old film.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec3 soft = getSoftColor(uv).rgb;
	float luma = lumaOf(color.rgb);
	float spill = min(max(lumaOf(soft) - luma, 0.0), 0.16) * smoothstep(0.2, 0.6, lumaOf(soft));
	vec3 glow = vec3(1.0, 0.3, 0.12) * spill * 1.7;
	glow += vec3(1.0, 0.55, 0.3) * 0.13 * smoothstep(0.5, 1.0, lumaOf(soft));
	vec3 film = color.a - (color.a - color.rgb) * (1.0 - min(glow, 1.0));
	film = mix(film, film * film * (3.0 - 2.0 * film), 0.3) * vec3(1.0, 0.985, 0.96);
	return vec4(mix(color.rgb, film, uIntensity), color.a);
}
