// A game of the eighties: large pixels of few colours, woven where two of them meet.
vec4 effect(vec2 uv) {
	vec2 grid = floor(96.0 * vec2(uResX, uResY) / shortSide);
	vec2 cell = floor(uv * grid);
	vec3 seen = paintAt((cell + 0.5) / grid);
	float light = lumaOf(seen);
	seen = clamp(mix(vec3(light), seen, 1.35), 0.0, 1.0);
	light = mix(light, light * light * (3.0 - 2.0 * light), 0.6);
	float woven = 0.22 * (mod(cell.x + cell.y, 2.0) - 0.5);
	float level = floor(light * 6.0 + 0.5 + woven) / 6.0;
	vec3 hue = floor(10.0 * seen / (max(seen.r, max(seen.g, seen.b)) + 0.02) + 0.5) / 10.0;
	vec3 drawn = clamp(hue * (level + 0.02) / max(lumaOf(hue), 0.1), 0.0, 1.0);
	drawn = mix(vec3(0.07, 0.05, 0.17), vec3(1.0, 0.98, 0.92), drawn);
	return styled(uv, drawn);
}
