// Fireflies wander through the dusk.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 light = vec3(0.0);
	for (int i = 0; i < 4; i++) {
		float layer = float(i);
		vec2 at = place * (2.2 + layer * 0.9) + layer * 43.0 + uTime * vec2(0.05, 0.03);
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		vec2 way = sin(uTime * (0.4 + dice.xy) + dice.zw * 20.0);
		vec2 from = at - cell - 0.5 - way * 0.24;
		float away = dot(from, from);
		if (away > 0.06) continue;
		float blink = smoothstep(0.1, 0.9, 0.5 + 0.5 * sin(uTime * (1.0 + dice.x * 1.4) + dice.y * 30.0));
		float glow = 0.0035 / (away + 0.0012) * smoothstep(0.06, 0.0, away);
		light += mix(vec3(1.0, 0.85, 0.3), vec3(0.75, 1.0, 0.35), dice.x) * glow * blink * 0.42;
	}
	vec3 dusk = color.rgb * mix(vec3(0.42, 0.5, 0.72), vec3(0.8), lumaOf(color.rgb) * 0.6);
	vec3 seen = color.a - (color.a - dusk) * (1.0 - min(light, 1.0));
	return vec4(mix(color.rgb, seen, uIntensity), color.a);
}
