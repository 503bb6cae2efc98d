// Sparks of a fire rise through warm air.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float heat = (1.0 - uv.y) * uIntensity;
	vec2 haze = vec2(hillsAt(place * 9.0 + vec2(0.0, -uTime * 2.5) + 50.0) - 0.5, 0.0) * 0.012 * heat;
	vec4 color = getVideoColor(uv + haze);
	vec3 light = vec3(1.0, 0.32, 0.06) * 0.3 * pow(1.0 - uv.y, 2.0) * (0.8 + 0.2 * hillsAt(vec2(uTime * 5.0, 1.0)));
	for (int i = 0; i < 5; i++) {
		float layer = float(i);
		vec2 at = place * (3.0 + layer * 1.7);
		at += vec2(0.3 * sin(place.y * 5.0 + uTime * 1.3 + layer), -uTime * (1.1 + 0.3 * layer)) + layer * 31.0;
		vec2 cell = floor(at);
		vec2 dice = chancesAt(cell);
		vec2 from = fract(at) - 0.5 - (dice - 0.5) * 0.6;
		float away = length(from * vec2(1.0, 0.6));
		float spark = (0.0011 + 0.0016 * dice.x) / (away * away + 0.0007) * smoothstep(0.2, 0.02, away);
		float glow = 0.6 + 0.4 * sin(uTime * 9.0 + dice.y * 40.0);
		light += mix(vec3(1.0, 0.35, 0.08), vec3(1.0, 0.75, 0.3), dice.y) * spark * glow * step(0.45, chanceAt(cell + 11.0));
	}
	light = min(light * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - light), color.a);
}
