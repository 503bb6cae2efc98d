// Sheets of coloured paper, cut out and laid on each other.
float sheetAt(vec2 uv) {
	return floor(clamp(smoothstep(0.03, 0.9, lumaOf(paintAt(uv))), 0.0, 0.999) * 5.0);
}
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float sheet = sheetAt(uv);
	float shade = 0.0;
	for (int i = 1; i < 5; i++) {
		float above = sheetAt(backFrom(place + 0.0032 * float(i) * vec2(-0.7, 0.7)));
		shade += above > sheet ? 0.13 : 0.0;
	}
	vec3 seen = paintAt(uv);
	vec3 hue = clamp(mix(vec3(1.0), (seen + 0.1) / (lumaOf(seen) + 0.1), 0.9), 0.0, 2.0);
	vec3 tones[5] = vec3[5](vec3(0.13, 0.12, 0.27), vec3(0.3, 0.24, 0.46), vec3(0.75, 0.36, 0.45), vec3(0.97, 0.64, 0.44), vec3(1.0, 0.92, 0.76));
	vec3 drawn = mix(tones[int(sheet)], tones[int(sheet)] * hue, 0.45);
	drawn *= (0.96 + 0.07 * grainAt(place * 300.0)) * (1.0 - shade);
	return styled(uv, clamp(drawn, 0.0, 1.0));
}
