// Printed from a carved block: black and one colour, with the marks of the knife.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec4 sketch = sketchAt(uv);
	float tone = smoothstep(0.03, 0.85, lumaOf(sketch.rgb));
	float knife = bristleAt(uv) - 0.5;
	float worn = grainAt(place * 260.0);
	float black = smoothstep(0.03, -0.03, tone - 0.36 - 0.75 * knife);
	float red = smoothstep(0.03, -0.03, tone - 0.66 - 0.5 * knife);
	vec3 drawn = vec3(0.95, 0.91, 0.82);
	drawn = mix(drawn, vec3(0.83, 0.29, 0.19) + 0.06 * worn, red * (0.85 + 0.15 * worn));
	drawn = mix(drawn, vec3(0.1, 0.09, 0.1), max(black, inkOf(sketch.a, 0.5)) * (0.9 + 0.1 * worn));
	return styled(uv, drawn);
}
