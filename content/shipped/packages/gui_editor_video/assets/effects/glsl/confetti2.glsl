// Paper in bright colours rains down and catches the light.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 seen = color.rgb;
	for (int i = 0; i < 5; i++) {
		float layer = 4.0 - float(i);
		float scale = 3.4 + layer * 1.5;
		vec2 at = place * scale + vec2(0.25 * sin(uTime + layer * 1.7), uTime * (1.3 + 0.15 * layer)) + layer * 29.0;
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		vec2 from = at - cell - 0.5 - (dice.xy - 0.5) * 0.4;
		if (dice.z < 0.5 || dot(from, from) > 0.024) continue;
		from = turned(from, uTime * (dice.x - 0.5) * 5.0 + dice.y * 6.0);
		float flip = cos(uTime * (3.0 + 4.0 * dice.y) + dice.x * 30.0);
		vec2 away = abs(from) - vec2(0.12, 0.075 * max(abs(flip), 0.12));
		float soft = 0.012 * scale / 4.0;
		float paper = smoothstep(soft, -soft, max(away.x, away.y));
		float pick = floor(dice.w * 6.0);
		vec3 hue = pick < 1.0 ? vec3(1.0, 0.8, 0.2) : pick < 2.0 ? vec3(1.0, 0.36, 0.56) : pick < 3.0 ? vec3(0.22, 0.72, 1.0)
			: pick < 4.0 ? vec3(0.25, 0.86, 0.62) : pick < 5.0 ? vec3(0.66, 0.45, 1.0) : vec3(1.0, 0.5, 0.24);
		hue = mix(hue, vec3(1.0), 0.55 * smoothstep(0.75, 1.0, flip)) * (0.88 + 0.12 * flip);
		seen = mix(seen, hue * color.a, paper);
	}
	return vec4(mix(color.rgb, seen, uIntensity), color.a);
}
