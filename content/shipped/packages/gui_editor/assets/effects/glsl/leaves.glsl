// Sun through a tree: leaves throw soft shadows over the picture.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float light = 1.0;
	for (int i = 0; i < 3; i++) {
		float layer = float(i);
		vec2 at = turned(place, 0.5 + layer * 1.3) * (3.4 + layer * 1.1) + layer * 17.0 + 40.0;
		vec2 cell = floor(at);
		float blur = 0.35 + 0.3 * layer;
		for (int k = 0; k < 4; k++) {
			vec2 near = cell + vec2(float(k & 1), float(k >> 1)) - step(fract(at), vec2(0.5));
			vec4 dice = chancesAt(near);
			if (dice.w < 0.5) continue;
			vec2 from = turned(at - near - 0.3 - 0.4 * dice.xy, 0.7 + dice.z * 2.2);
			float wide = 0.17 * max(0.0, 1.0 - pow(abs(from.x) / 0.6, 2.0));
			float leaf = smoothstep(wide + 0.13 * blur, wide - 0.13 * blur, abs(from.y)) * smoothstep(0.62, 0.5, abs(from.x));
			light *= 1.0 - leaf * (0.85 - 0.2 * layer);
		}
	}
	vec3 dark = color.rgb * vec3(0.5, 0.54, 0.6);
	vec3 lit = color.a - (color.a - color.rgb * vec3(1.08, 1.0, 0.84)) * (1.0 - vec3(0.2, 0.13, 0.02));
	return vec4(mix(color.rgb, mix(dark, lit, light), uIntensity), color.a);
}
