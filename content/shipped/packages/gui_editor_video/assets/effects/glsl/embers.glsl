// Sparks of a fire rise through warm air.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float heat = (1.0 - uv.y) * uIntensity;
	float haze = sin(place.y * 31.0 - uTime * 9.0 + 2.0 * sin(place.x * 17.0)) * 0.0028 * heat;
	vec4 color = getVideoColor(uv + vec2(haze, 0.0));
	vec3 light = vec3(1.0, 0.32, 0.06) * 0.3 * pow(1.0 - uv.y, 2.0) * (0.9 + 0.1 * sin(uTime * 11.0) * sin(uTime * 7.3));
	for (int i = 0; i < 5; i++) {
		float layer = float(i);
		vec2 at = place * (3.0 + layer * 1.7);
		at += vec2(0.3 * sin(place.y * 5.0 + uTime * 1.3 + layer), -uTime * (1.1 + 0.3 * layer)) + layer * 31.0;
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		vec2 from = (at - cell - 0.5 - (dice.xy - 0.5) * 0.6) * vec2(1.0, 0.6);
		float away = dot(from, from);
		if (away > 0.04 || dice.z < 0.45) continue;
		float spark = (0.0011 + 0.0016 * dice.x) / (away + 0.0007) * smoothstep(0.04, 0.0, away);
		float glow = 0.6 + 0.4 * sin(uTime * 9.0 + dice.y * 40.0);
		light += mix(vec3(1.0, 0.35, 0.08), vec3(1.0, 0.75, 0.3), dice.y) * spark * glow;
	}
	light = min(light * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - light), color.a);
}
