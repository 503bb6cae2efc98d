// Snow falls, near and far.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float snow = 0.0;
	for (int i = 0; i < 6; i++) {
		float layer = float(i);
		float scale = 2.6 + layer * 2.2;
		vec2 at = place * scale;
		at += vec2(0.35 * sin(uTime * 0.5 + layer * 2.0) + uTime * 0.12, uTime * (1.0 + 0.12 * layer)) + layer * 23.0;
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		if (dice.z < 0.3) continue;
		float size = mix(0.13, 0.085, layer / 5.0) * (0.5 + dice.x);
		vec2 middle = 0.25 + 0.5 * dice.yw + vec2(0.06 * sin(uTime * 1.8 + dice.x * 20.0), 0.0);
		float flake = smoothstep(size, layer < 1.0 ? 0.0 : size * 0.45, length(at - cell - middle));
		snow += flake * (layer < 1.0 ? 0.5 : 0.9);
	}
	vec3 day = mix(color.rgb, vec3(0.86, 0.91, 0.97) * color.a, 0.1);
	return vec4(mix(color.rgb, mix(day, vec3(0.98, 0.99, 1.0) * color.a, min(snow, 1.0)), uIntensity), color.a);
}
