// Details stand out under a heavy sky.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	float luma = lumaOf(color.rgb);
	float around = lumaOf(getSoftColor(uv).rgb);
	float detail = luma - around;
	detail /= 1.0 + 3.2 * abs(detail);
	float level = mix(luma, 0.44, 0.16) + detail * 0.75;
	level = mix(level, level * level * (3.0 - 2.0 * level), 0.6);
	vec3 seen = color.rgb * (max(level, 0.0) + 0.01) / (luma + 0.01);
	seen = mix(vec3(lumaOf(seen)), seen, 0.94) * 1.06;
	seen *= 1.0 - 0.36 * smoothstep(0.5, 1.1, length(uv - 0.5) * 1.35);
	return vec4(mix(color.rgb, clamp(seen, 0.0, 1.0) * color.a, uIntensity), color.a);
}
