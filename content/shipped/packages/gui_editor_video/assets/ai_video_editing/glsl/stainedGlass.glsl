// A church window: painted pieces of coloured glass in lead, with the sun behind them.
vec4 effect(vec2 uv) {
	vec2 at = roundFrom(uv) * 24.0;
	vec2 home = floor(at);
	vec2 nearest = vec2(0.0);
	float near = 9.0;
	float next = 9.0;
	for (int y = -1; y < 2; y++)
		for (int x = -1; x < 2; x++) {
			vec2 cell = home + vec2(x, y);
			vec2 seed = cell + 0.14 + 0.72 * chancesAt(cell).xy;
			float far = length(seed - at);
			if (far < near) {
				next = near;
				near = far;
				nearest = seed;
			} else next = min(next, far);
		}
	vec3 piece = paintAt(backFrom(nearest / 24.0));
	vec4 sketch = sketchAt(uv);
	vec3 seen = sketch.rgb;
	float level = floor(lumaOf(seen) * 5.0 + 0.5) / 5.0;
	vec3 glass = mix(seen, piece, 0.35);
	float light = lumaOf(glass);
	glass = clamp(mix(vec3(light), glass, 2.3), 0.0, 1.0) * (0.5 + 0.75 * level) + 0.05;
	vec2 inside = at - nearest;
	glass *= 1.0 + 0.3 * dot(inside, vec2(-0.5, 0.7)) + 0.2 * (grainAt(at * 5.0) - 0.5);
	float lead = max(0.8 * smoothstep(0.07, 0.03, next - near), inkOf(sketch.a, 0.45));
	float shine = smoothstep(0.03, 0.0, next - near);
	vec3 drawn = mix(glass * 1.15, vec3(0.05) + 0.16 * shine, lead);
	return styled(uv, clamp(drawn, 0.0, 1.0));
}
