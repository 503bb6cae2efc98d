// Flickers like a neon sign, slowly enough for sensitive eyes.
vec4 animate(vec2 uv) {
	float strength = smoothstep(0.0, 0.3, 1.0 - time);
	float lamp = step(0.4, chanceAt(vec2(floor(uSeconds * 6.0), 6.0)));
	vec4 color = getVideoColor(uv);
	color.rgb = mix(color.rgb, color.rgb * 1.06 + getSoftColor(uv).rgb * 0.14, lamp * strength);
	return color * mix(1.0, 0.3 + 0.7 * lamp, strength);
}
