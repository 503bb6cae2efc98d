// Drawn with a soft pencil: outlines, and strokes that cross where it is darker.
float strokes(vec2 place, vec2 across, float bent, float tone) {
	float line = abs(fract(dot(place, across) + 1.6 * bent) - 0.5) * 2.0;
	return (0.6 + 0.4 * bent) * smoothstep(0.95, 0.25, line + 1.3 * tone);
}
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec4 sketch = sketchAt(uv);
	float tone = smoothstep(0.02, 0.9, lumaOf(sketch.rgb));
	float tooth = grainAt(place * 420.0);
	// No hand draws straight lines.
	vec2 bent = 2.0 * abs(fract(1.3 * place + 0.8 * place.yx) - 0.5);
	bent *= bent * (3.0 - 2.0 * bent);
	float graphite = 0.45 * strokes(place, vec2(102.2, 109.8), bent.r, tone * 1.05)
		+ 0.45 * strokes(place, vec2(-71.9, 131.6), bent.g, tone * 1.9 + 0.1)
		+ 0.3 * smoothstep(0.4, 0.0, tone)
		+ 0.16 * (1.0 - tone);
	graphite *= 0.65 + 0.7 * tooth;
	float ink = inkOf(sketch.a, 0.75) * (0.7 + 0.4 * tooth);
	float dark = 1.0 - (1.0 - 0.8 * clamp(graphite, 0.0, 1.0)) * (1.0 - 0.85 * clamp(ink, 0.0, 1.0));
	vec3 drawn = mix(vec3(0.965, 0.955, 0.93) - 0.03 * tooth, vec3(0.17, 0.17, 0.19), dark);
	return styled(uv, drawn);
}
