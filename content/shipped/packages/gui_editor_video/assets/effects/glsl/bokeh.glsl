// Distant lights out of focus drift by.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 light = vec3(0.0);
	vec2 grid = place;
	for (int i = 0; i < 5; i++) {
		float layer = float(i);
		float scale = 1.7 + layer * 0.7;
		grid = vec2(0.765 * grid.x - 0.644 * grid.y, 0.644 * grid.x + 0.765 * grid.y);
		vec2 at = grid * scale + vec2(uTime * 0.05, uTime * 0.035) * (1.0 + layer * 0.4) + layer * 19.0;
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		float size = 0.1 + 0.17 * dice.x;
		vec2 middle = size + (1.0 - 2.0 * size) * dice.zw;
		float away = length(at - cell - middle) / size;
		if (away > 1.0) continue;
		float edge = 0.05 + 0.3 * fract(dice.x * 7.0);
		float disc = smoothstep(1.0, 1.0 - edge, away) * (0.75 + 0.25 * away * away);
		float twinkle = 0.45 + 0.55 * sin(uTime * (0.5 + dice.y) + dice.x * 40.0);
		vec3 hue = mix(vec3(1.0, 0.6, 0.22), dice.x > 0.55 ? vec3(1.0, 0.34, 0.4) : vec3(1.0, 0.82, 0.55), step(0.5, dice.y));
		light += hue * disc * max(twinkle, 0.0) * step(0.25, fract(dice.y * 9.0)) * 0.55;
	}
	light = min(light * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - light), color.a);
}
