// Waves like a flag.
vec4 animate(vec2 uv) {
	float strength = smoothstep(0.0, 0.5, 1.0 - time);
	float phase = uv.x / uShare * 8.0 - uSeconds * 6.5;
	float wave = sin(phase) * strength;
	vec4 color = getHeldColor(uv + vec2(0.0, 0.032 * wave * uShare));
	return vec4(color.rgb * (1.0 + 0.16 * cos(phase) * strength), color.a);
}
