// A silkscreen print: four loud inks, the middle one in dots.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec4 sketch = sketchAt(uv);
	float tone = smoothstep(0.03, 0.85, lumaOf(sketch.rgb));
	float far = length(fract(turned(place, 0.4) * 62.0) - 0.5);
	float soft = 62.0 / shortSide;
	float size = 0.72 * sqrt(clamp((0.72 - tone) / 0.34, 0.0, 1.0));
	vec3 drawn = mix(vec3(1.0, 0.87, 0.16), vec3(1.0, 0.96, 0.88), smoothstep(0.83, 0.85, tone));
	drawn = mix(drawn, vec3(0.95, 0.16, 0.38), smoothstep(size + soft, size - soft, far));
	drawn = mix(drawn, vec3(0.1, 0.38, 0.78), smoothstep(0.385, 0.365, tone));
	drawn = mix(drawn, vec3(0.07, 0.05, 0.2), max(smoothstep(0.2, 0.18, tone), inkOf(sketch.a, 0.5)));
	return styled(uv, drawn);
}
