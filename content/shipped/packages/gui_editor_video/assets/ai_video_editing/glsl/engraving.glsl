// Cut in copper: fine lines that swell in the dark and bend over the shapes.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec4 sketch = sketchAt(uv);
	float tone = smoothstep(0.02, 0.88, lumaOf(sketch.rgb));
	float bend = lumaOf(getSoftColor(uv).rgb);
	float soft = 190.0 / shortSide;
	float first = abs(fract(turned(place, 0.5).y * 82.0 + 3.2 * bend) - 0.5) * 2.0;
	float second = abs(fract(turned(place, -0.62).y * 82.0 - 3.2 * bend) - 0.5) * 2.0;
	float width = 1.0 - tone;
	float cut = smoothstep(width + soft, width - soft, first + 0.12);
	float cross = smoothstep(0.45 * soft, -0.45 * soft, second - (1.5 * width - 0.85));
	float dark = max(max(cut, cross), inkOf(sketch.a, 0.7));
	vec3 drawn = mix(vec3(0.95, 0.93, 0.85), vec3(0.1, 0.16, 0.15), dark);
	return styled(uv, drawn);
}
