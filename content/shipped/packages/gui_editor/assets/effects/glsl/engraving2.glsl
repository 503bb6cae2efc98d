// Engraved in copper: lines that swell with the shadows.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float luma = lumaOf(mix(getSoftColor(uv).rgb, color.rgb, 0.8));
	luma = min(pow(luma, 0.85) * 1.12 + 0.05, 1.0);
	float bulge = 0.05 * lumaOf(getSoftColor(uv).rgb);
	float count = min(100.0, shortSide / 5.0);
	float first = abs(fract((turned(place, 0.6).y + bulge) * count) - 0.5) * 2.0;
	float second = abs(fract((turned(place, -0.75).y - bulge) * count) - 0.5) * 2.0;
	float blur = count * 2.4 / shortSide;
	float thin = clamp(1.0 - luma, 0.0, 1.0);
	float ink = smoothstep(thin + blur, thin - blur, first) * step(0.04, thin);
	float deep = clamp(0.42 - luma * 1.25, 0.0, 1.0) * 1.7;
	ink = max(ink, smoothstep(deep + blur, deep - blur, second) * step(0.04, deep));
	vec3 print = mix(vec3(0.955, 0.93, 0.865), vec3(0.1, 0.13, 0.17), ink);
	return vec4(mix(color.rgb, print * color.a, uIntensity), color.a);
}
