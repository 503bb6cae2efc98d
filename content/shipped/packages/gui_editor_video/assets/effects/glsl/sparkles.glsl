// Stars flash up where the picture is light.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float light = 0.0;
	for (int i = 0; i < 3; i++) {
		float layer = float(i);
		float scale = 4.5 + layer * 2.7;
		vec2 at = place * scale + layer * 31.0;
		vec2 cell = floor(at);
		float rhythm = uTime * (0.7 + 0.5 * chanceAt(cell)) + chanceAt(cell + 3.0) * 9.0;
		vec2 dice = chancesAt(cell + floor(rhythm) * 17.0);
		vec2 middle = 0.3 + 0.4 * dice;
		vec2 from = abs(fract(at) - middle);
		vec2 there = backFrom((cell + middle - layer * 31.0) / scale);
		float bright = smoothstep(0.3, 0.75, lumaOf(getSoftColor(there).rgb));
		float flash = pow(sin(fract(rhythm) * 3.1416), 4.0);
		float star = 0.0045 / (from.x * from.y * 60.0 + 0.006 + 0.35 * dot(from, from));
		star *= smoothstep(0.3, 0.05, max(from.x, from.y));
		light += star * flash * (0.25 + bright) * step(0.45, dice.x);
	}
	vec3 shine = min(vec3(1.0, 0.95, 0.85) * light * 1.5 * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - shine), color.a);
}
