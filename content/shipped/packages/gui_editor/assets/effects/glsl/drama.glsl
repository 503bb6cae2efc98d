// Every detail stands out, under a heavy sky.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec3 soft = getSoftColor(uv).rgb;
	float luma = lumaOf(color.rgb);
	float around = lumaOf(soft);
	float detail = luma - around;
	float level = mix(luma, 0.42, 0.22) + detail * 0.95;
	level = mix(level, level * level * (3.0 - 2.0 * level), 0.45);
	vec3 seen = color.rgb * (max(level, 0.0) + 0.01) / (luma + 0.01);
	float grey = lumaOf(seen);
	seen = mix(vec3(grey), seen, 0.78);
	seen *= 1.0 - 0.5 * smoothstep(0.45, 1.05, length(uv - 0.5) * 1.35);
	return vec4(mix(color.rgb, clamp(seen, 0.0, 1.0) * color.a, uIntensity), color.a);
}
