// The picture stands at the shore of a quiet lake.
vec4 effect(vec2 uv) {
	vec4 plain = getVideoColor(uv);
	float shore = 0.36;
	float depth = (shore - uv.y) / shore;
	if (depth <= 0.0) {
		vec4 above = getVideoColor(vec2(uv.x, (uv.y - shore) / (1.0 - shore) * 0.86 + 0.14));
		return mix(plain, above, uIntensity);
	}
	float far = 1.0 / (0.06 + depth);
	vec2 place = vec2(roundFrom(uv).x * (1.0 + far * 0.2), far);
	float wave = sin(place.y * 22.0 + 2.5 * hillsAt(vec2(place.x * 5.0 + 50.0, place.y * 4.0)));
	vec2 at = vec2(uv.x + wave * 0.007 * depth, 0.14 + 0.86 * depth * shore / (1.0 - shore) + wave * 0.008 * depth);
	vec4 below = mix(getVideoColor(mirrored(at)), getSoftColor(mirrored(at)), 0.25 + 0.35 * depth);
	below.rgb = below.rgb * (vec3(0.74, 0.84, 0.9) - 0.25 * depth) + 0.05 * max(wave, 0.0) * depth * below.a;
	below.rgb *= smoothstep(0.0, 0.025, depth) * 0.5 + 0.5;
	return mix(plain, below, uIntensity);
}
