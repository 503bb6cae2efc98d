// Knitted out of wool, stitch by stitch.
vec4 effect(vec2 uv) {
	vec2 count = vec2(60.0, 74.0);
	vec2 at = roundFrom(uv) * count;
	float side = fract(at.x) - 0.5;
	at.y -= abs(side) * 1.15;
	vec2 cell = floor(at);
	vec2 inside = fract(at) - 0.5;
	vec3 seen = paintAt(backFrom((cell + vec2(0.5, 0.8)) / count));
	float light = lumaOf(seen);
	vec3 wool = clamp(mix(vec3(light), seen, 1.5), 0.0, 1.0);
	wool *= (floor(light * 8.0 + 0.5) / 8.0 + 0.05) / (light + 0.05);
	float leg = abs(side) - 0.25;
	float lit = clamp(1.0 - 11.0 * leg * leg - 2.2 * inside.y * inside.y, 0.0, 1.0);
	float thread = sin((inside.y * 2.2 + abs(side) * 5.0) * 9.0);
	vec3 drawn = (wool * 1.12 + 0.05) * (0.35 + 0.72 * lit) * (0.97 + 0.07 * thread);
	return styled(uv, clamp(drawn, 0.0, 1.0));
}
