// A page of a comic: bold ink, flat bright colours, dots in the shade and black where it is dark.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec4 sketch = sketchAt(uv);
	vec3 seen = sketch.rgb;
	float light = lumaOf(seen);
	float level = light * 3.6 + 0.25;
	float shade = (floor(level) + smoothstep(0.46, 0.54, fract(level))) / 4.0;
	vec3 hue = clamp(mix(vec3(1.0), (seen + 0.03) / (light + 0.03), 1.5), 0.0, 2.2);
	vec3 drawn = clamp(hue * (0.25 + 0.9 * shade), 0.0, 1.0);
	float size = 0.52 * sqrt(clamp(1.25 - 2.2 * light, 0.0, 1.0));
	float far = length(fract(turned(place, 0.7854) * 95.0) - 0.5);
	drawn *= mix(vec3(1.0), vec3(0.52, 0.45, 0.62), smoothstep(size + 0.09, size - 0.09, far));
	float ink = max(inkOf(sketch.a, 0.55), smoothstep(0.13, 0.09, light));
	drawn = mix(drawn, vec3(0.05, 0.04, 0.08), ink);
	return styled(uv, drawn);
}
