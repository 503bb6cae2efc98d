// Paper in all colours rains down and catches the light.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 seen = color.rgb;
	for (int i = 0; i < 5; i++) {
		float layer = 4.0 - float(i);
		float scale = 3.6 + layer * 1.3;
		vec2 at = place * scale + vec2(0.25 * sin(uTime + layer * 1.7), uTime * (1.3 + 0.15 * layer)) + layer * 29.0;
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		vec2 from = at - cell - 0.5 - (dice.xy - 0.5) * 0.4;
		if (dice.z < 0.4 || dot(from, from) > 0.024) continue;
		from = turned(from, uTime * (dice.x - 0.5) * 5.0 + dice.y * 6.0);
		float flip = cos(uTime * (3.0 + 4.0 * dice.y) + dice.x * 30.0);
		vec2 away = abs(from) - vec2(0.13, 0.075 * max(abs(flip), 0.12));
		float paper = smoothstep(0.012, -0.012, max(away.x, away.y));
		vec3 hue = 0.55 + 0.45 * cos(6.2832 * (dice.w + vec3(0.0, 0.33, 0.67)));
		seen = mix(seen, hue * (0.75 + 0.35 * flip) * color.a, paper);
	}
	return vec4(mix(color.rgb, seen, uIntensity), color.a);
}
