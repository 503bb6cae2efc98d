// Sharp in one band only, like a small model seen from close by; heads stay sharp, too.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	float away = outOfFocus(uv);
	vec4 seen = mix(color, getSoftColor(uv), away);
	float luma = lumaOf(seen.rgb);
	vec3 toy = luma + (seen.rgb - luma) * 1.35;
	toy = mix(toy, toy * toy * (3.0 - 2.0 * toy), 0.35);
	return mix(color, vec4(clamp(toy, 0.0, seen.a), seen.a), uIntensity);
}
