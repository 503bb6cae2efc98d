// Bright places glow over their borders, as in a dream; what is in focus stays sharp.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec3 soft = getSoftColor(uv).rgb;
	vec3 glow = soft * smoothstep(0.2, 1.0, soft) * (0.56 + 0.05 * sin(uTime * 1.3));
	vec3 dream = color.a - (color.a - color.rgb) * (1.0 - glow * vec3(1.0, 0.86, 0.9));
	dream = mix(dream, dream * dream * (3.0 - 2.0 * dream), 0.28);
	dream = mix(dream, soft, 0.24) * vec3(0.96, 0.93, 0.94);
	return vec4(mix(color.rgb, clamp(dream, 0.0, 1.0) * color.a, uIntensity), color.a);
}
