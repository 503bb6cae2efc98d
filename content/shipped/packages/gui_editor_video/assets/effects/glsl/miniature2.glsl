// Sharp in one band only, like a small model seen from close by.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 from = roundFrom(uv) - eyePoint() + vec2(0.0, 0.03);
	float tall = clamp(uResY / uResX - 1.0, 0.0, 0.8);
	float away = smoothstep(0.1, 0.34, abs(from.y) - 0.5 * tall);
	vec4 seen = mix(color, getSoftColor(uv), away);
	float luma = lumaOf(seen.rgb);
	vec3 toy = luma + (seen.rgb - luma) * 1.35;
	toy = mix(toy, toy * toy * (3.0 - 2.0 * toy), 0.35);
	return mix(color, vec4(clamp(toy, 0.0, seen.a), seen.a), uIntensity);
}
