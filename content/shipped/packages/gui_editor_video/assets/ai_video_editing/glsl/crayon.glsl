// Coloured pencils on rough paper, each colour in strokes of its own.
float strokes(vec2 place, float angle, float amount) {
	vec2 at = turned(place, angle) * vec2(7.0, 120.0);
	at.y += 1.8 * grainAt(at * vec2(0.4, 0.02));
	float line = abs(fract(at.y) - 0.5) * 2.0;
	float pressure = 0.6 + 0.4 * chanceAt(vec2(floor(at.y), floor(at.x * 0.6)));
	return pressure * smoothstep(0.0, 0.55, 1.15 * amount + 0.1 - line * 0.8);
}
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec4 sketch = sketchAt(uv);
	vec3 seen = sketch.rgb;
	float light = lumaOf(seen);
	seen = clamp(mix(vec3(light), seen, 1.7), 0.0, 1.0);
	vec3 wanted = 1.0 - pow(seen, vec3(0.8));
	float tooth = grainAt(place * 380.0);
	vec3 wax = vec3(
		strokes(place, 0.9, wanted.r),
		strokes(place, 0.55, wanted.g),
		strokes(place, 0.2, wanted.b));
	wax = mix(wanted, wax, 0.55) * (0.55 + 0.75 * tooth);
	vec3 drawn = vec3(0.98, 0.97, 0.94) * (1.0 - 0.92 * clamp(wax, 0.0, 1.0));
	float ink = inkOf(sketch.a, 0.6) * (0.5 + 0.6 * tooth);
	drawn = mix(drawn, 0.35 * seen * seen, 0.75 * clamp(ink, 0.0, 1.0));
	return styled(uv, drawn);
}
