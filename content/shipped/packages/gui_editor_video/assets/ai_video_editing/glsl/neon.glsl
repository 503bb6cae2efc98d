// Bent out of glowing tubes, at night.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec4 sketch = sketchAt(uv);
	float tube = inkOf(sketch.a, 0.9);
	float glow = 0.0;
	for (int i = 0; i < 8; i++) {
		float angle = 2.39996 * float(i);
		float far = 0.004 + 0.0036 * float(i);
		glow += inkAt(backFrom(place + far * vec2(cos(angle), sin(angle))), 0.8) * (1.0 - float(i) / 10.0);
	}
	glow /= 4.6;
	float way = 0.5 + 0.5 * sin(3.4 * place.x + 2.6 * place.y + 0.4);
	vec3 gas = mix(vec3(1.0, 0.12, 0.62), vec3(0.08, 0.72, 1.0), way);
	float light = lumaOf(sketch.rgb);
	vec3 night = vec3(0.02, 0.012, 0.06) + 0.42 * light * light * mix(gas, vec3(0.3, 0.1, 0.9), 0.5);
	vec3 drawn = night + gas * (1.3 * glow + 0.5 * tube) + vec3(0.75) * tube;
	return styled(uv, clamp(drawn, 0.0, 1.0));
}
