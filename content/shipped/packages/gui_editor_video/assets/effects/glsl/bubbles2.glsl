// Soap bubbles float by, and the picture bends in them.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec2 bent = vec2(0.0);
	vec3 shine = vec3(0.0);
	for (int i = 0; i < 4; i++) {
		float layer = float(i);
		float scale = 1.7 + layer * 1.1;
		vec2 at = place * scale + vec2(0.1 * sin(uTime * 0.7 + layer * 2.0), -uTime * (0.3 + 0.08 * layer)) + layer * 37.0;
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		if (dice.z < 0.55) continue;
		float size = 0.14 + 0.2 * dice.x;
		vec2 middle = size + 0.03 + (0.94 - 2.0 * size) * dice.yw + vec2(0.025 * sin(uTime * 1.5 + dice.x * 20.0), 0.0);
		vec2 from = (at - cell - middle) / size;
		float away = length(from);
		if (away > 1.0) continue;
		float edge = smoothstep(1.0, 0.96, away);
		bent -= from * pow(away, 3.0) * size / scale * 0.2 * edge;
		float rim = pow(away, 7.0) * edge;
		vec3 film = 0.6 + 0.4 * cos(vec3(0.0, 2.1, 4.2) + away * 7.0 + from.x * 2.0 + uTime * 0.8 + dice.y * 6.0);
		shine += film * (rim * 0.75 + 0.07 * edge);
		shine += smoothstep(0.13, 0.04, length((from - vec2(-0.46, 0.52)) * vec2(1.0, 1.4))) * 0.7;
		shine += smoothstep(0.1, 0.02, length(from - vec2(0.45, -0.5))) * 0.4;
	}
	vec4 color = getVideoColor(mirrored(uv + (backFrom(bent) - 0.5) * uIntensity));
	vec3 light = min(shine * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - light), color.a);
}
