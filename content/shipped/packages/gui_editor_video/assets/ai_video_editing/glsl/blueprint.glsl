// An architect's plan: white lines on blue, with a grid to measure by.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec4 sketch = sketchAt(uv);
	float tone = lumaOf(sketch.rgb);
	vec2 fine = abs(fract(place * 20.0) - 0.5);
	vec2 wide = abs(fract(place * 4.0) - 0.5);
	float width = 20.0 / shortSide;
	float grid = 0.12 * smoothstep(0.5 - 1.5 * width, 0.5, max(fine.x, fine.y))
		+ 0.16 * smoothstep(0.5 - 0.4 * width, 0.5, max(wide.x, wide.y));
	float hatch = smoothstep(0.55, 0.85, abs(fract((place.x + place.y) * 90.0) - 0.5) * 2.0);
	float worn = grainAt(place * 5.0) * 0.6 + grainAt(place * 190.0) * 0.4;
	vec3 drawn = mix(vec3(0.05, 0.2, 0.47), vec3(0.1, 0.31, 0.62), worn);
	drawn += grid + 0.2 * hatch * smoothstep(0.45, 0.2, tone) + 0.16 * smoothstep(0.6, 0.9, tone);
	drawn = mix(drawn, vec3(0.93, 0.97, 1.0), inkOf(sketch.a, 0.95) * (0.75 + 0.3 * worn));
	return styled(uv, clamp(drawn, 0.0, 1.0));
}
