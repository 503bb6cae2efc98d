// Flickers like a neon sign.
vec4 animate(vec2 uv) {
	float strength = smoothstep(0.0, 0.3, 1.0 - time);
	float lamp = step(0.4, chanceAt(vec2(floor(uSeconds * 14.0), 6.0)));
	vec4 color = getVideoColor(uv);
	color.rgb = mix(color.rgb, color.rgb * 1.25 + getSoftColor(uv).rgb * 0.3, lamp * strength);
	return color * mix(1.0, 0.15 + 0.85 * lamp, strength);
}
