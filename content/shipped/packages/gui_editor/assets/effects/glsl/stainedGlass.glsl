// Set in coloured glass and lead.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	float scale = 24.0;
	vec2 place = roundFrom(uv) * scale + 50.0;
	vec2 cell = floor(place);
	vec2 nearest = cell;
	float first = 9.0;
	float second = 9.0;
	for (int y = -1; y <= 1; y++)
		for (int x = -1; x <= 1; x++) {
			vec2 at = cell + vec2(float(x), float(y));
			vec2 point = at + 0.15 + 0.7 * chancesAt(at).xy;
			float away = distance(place, point);
			if (away < first) {
				second = first;
				first = away;
				nearest = point;
			} else second = min(second, away);
		}
	vec2 middle = backFrom((nearest - 50.0) / scale);
	vec3 glass = mix(getVideoColor(middle).rgb, getSoftColor(middle).rgb, 0.4);
	float luma = lumaOf(glass);
	glass = clamp(luma + (glass - luma) * 1.7, 0.0, 1.0) * 1.08 + 0.02;
	glass *= 0.86 + 0.28 * hillsAt(place * 1.7 + nearest * 9.0);
	float lead = smoothstep(0.1, 0.05, second - first);
	float shine = smoothstep(0.19, 0.12, second - first) * 0.14;
	vec3 window = mix(glass + shine, vec3(0.07, 0.07, 0.08), lead);
	return vec4(mix(color.rgb, clamp(window, 0.0, 1.0) * color.a, uIntensity), color.a);
}
