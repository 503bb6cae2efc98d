// A drawn film: clean colours in three shades, thin dark outlines.
vec4 effect(vec2 uv) {
	vec4 sketch = sketchAt(uv);
	vec3 seen = sketch.rgb;
	float light = lumaOf(seen);
	float level = mix(light, sqrt(light * sqrt(light)), 0.8) * 4.0;
	float shade = (floor(level) + 0.25 + 0.75 * smoothstep(0.44, 0.56, fract(level))) / 4.0;
	vec3 hue = clamp(mix(vec3(1.0), (seen + 0.04) / (light + 0.04), 1.35), 0.0, 2.4);
	vec3 drawn = clamp(hue * mix(shade, shade * shade, 0.2) * 1.08 + 0.03, 0.0, 1.0);
	drawn = mix(drawn, vec3(0.13, 0.07, 0.12), 0.92 * inkOf(sketch.a, 0.7));
	return styled(uv, drawn);
}
