// Fireflies wander through the dusk.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 light = vec3(0.0);
	for (int i = 0; i < 4; i++) {
		float layer = float(i);
		vec2 at = place * (2.2 + layer * 0.9) + layer * 43.0 + uTime * vec2(0.05, 0.03);
		vec2 cell = floor(at);
		vec2 dice = chancesAt(cell);
		vec2 way = vec2(sin(uTime * (0.5 + dice.x) + dice.y * 20.0), cos(uTime * (0.4 + dice.y) + dice.x * 20.0));
		float away = length(fract(at) - 0.5 - way * 0.24);
		float blink = smoothstep(0.1, 0.9, 0.5 + 0.5 * sin(uTime * (1.0 + dice.x * 1.4) + dice.y * 30.0));
		float glow = 0.0035 / (away * away + 0.0012) * smoothstep(0.24, 0.05, away);
		light += mix(vec3(1.0, 0.85, 0.3), vec3(0.75, 1.0, 0.35), dice.x) * glow * blink * 0.42;
	}
	vec3 dusk = color.rgb * mix(vec3(0.42, 0.5, 0.72), vec3(0.8), lumaOf(color.rgb) * 0.6);
	light = min(light, 1.0);
	vec3 seen = color.a - (color.a - dusk) * (1.0 - light);
	return vec4(mix(color.rgb, seen, uIntensity), color.a);
}
