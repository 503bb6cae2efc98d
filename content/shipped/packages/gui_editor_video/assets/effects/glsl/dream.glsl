// Light spills over its borders, as in a dream.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec3 soft = getSoftColor(uv).rgb;
	vec3 glow = soft * soft * (1.15 + 0.12 * sin(uTime * 1.3));
	vec3 dream = 1.0 - (1.0 - color.rgb) * (1.0 - glow * vec3(0.95, 0.82, 0.86));
	dream = mix(dream, soft, 0.22) * 0.94;
	return vec4(mix(color.rgb, dream * color.a, uIntensity), color.a);
}
