// Golden lights, far out of focus, drift around what is in the middle.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 light = vec3(0.0);
	vec2 grid = place;
	for (int i = 0; i < 5; i++) {
		float layer = float(i);
		float scale = 1.25 + layer * 0.5;
		grid = vec2(0.765 * grid.x - 0.644 * grid.y, 0.644 * grid.x + 0.765 * grid.y);
		vec2 at = grid * scale + vec2(uTime * 0.04, uTime * 0.03) * (1.0 + layer * 0.4) + layer * 19.0;
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		float size = 0.13 + 0.16 * dice.x;
		vec2 middle = size + (1.0 - 2.0 * size) * dice.zw;
		float away = length(at - cell - middle) / size;
		if (away > 1.0) continue;
		float disc = smoothstep(1.0, 0.82 - 0.3 * dice.x, away) * (0.6 + 0.4 * away * away);
		float twinkle = 0.6 + 0.4 * sin(uTime * (0.5 + dice.y) + dice.x * 40.0);
		vec3 hue = mix(vec3(1.0, 0.56, 0.2), vec3(1.0, 0.84, 0.52), dice.y);
		light += hue * disc * twinkle * 0.72;
	}
	vec2 side = vec2(uResX, uResY) / shortSide;
	light *= smoothstep(0.2, 0.52, length(place / sqrt(side)));
	light = min((light + vec3(0.05, 0.025, 0.0)) * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - light), color.a);
}
