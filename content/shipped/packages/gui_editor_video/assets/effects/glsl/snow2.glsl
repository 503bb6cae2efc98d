// Snow falls: fine and dense far away, a few large soft flakes close by.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float snow = 0.0;
	for (int i = 0; i < 7; i++) {
		float layer = float(i);
		float scale = 1.7 + layer * layer * 0.36 + layer * 1.5;
		vec2 at = place * scale;
		at += vec2(0.3 * sin(uTime * 0.5 + layer * 2.0) + uTime * 0.1, uTime * (0.8 + 0.1 * layer)) + layer * 23.0;
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		if (dice.z < 0.45) continue;
		float size = mix(0.1, 0.13, layer / 6.0) * (0.45 + 0.75 * dice.x);
		vec2 middle = 0.25 + 0.5 * dice.yw + vec2(0.07 * sin(uTime * 1.6 + dice.x * 20.0), 0.0);
		float away = length(at - cell - middle) / size;
		snow += exp(-2.2 * away * away) * smoothstep(1.9, 1.2, away) * mix(0.55, 0.95, min(layer / 3.0, 1.0));
	}
	vec3 day = mix(mix(color.rgb, vec3(lumaOf(color.rgb)), 0.08), vec3(0.8, 0.88, 0.98) * color.a, 0.05);
	return vec4(mix(color.rgb, mix(day, vec3(0.98, 0.99, 1.0) * color.a, min(snow, 1.0)), uIntensity), color.a);
}
