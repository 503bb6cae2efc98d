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
		vec2 dice = chancesAt(cell);
		vec2 from = turned(fract(at) - 0.5 - (dice - 0.5) * 0.4, uTime * (dice.x - 0.5) * 5.0 + dice.y * 6.0);
		float flip = cos(uTime * (3.0 + 4.0 * dice.y) + dice.x * 30.0);
		vec2 size = vec2(0.13, 0.075 * max(abs(flip), 0.12));
		vec2 away = abs(from) - size;
		float paper = smoothstep(0.012, -0.012, max(away.x, away.y)) * step(0.4, chanceAt(cell + 3.0));
		vec3 hue = 0.55 + 0.45 * cos(6.2832 * (chanceAt(cell + 7.0) + vec3(0.0, 0.33, 0.67)));
		seen = mix(seen, hue * (0.75 + 0.35 * flip) * color.a, paper);
	}
	return vec4(mix(color.rgb, seen, uIntensity), color.a);
}
