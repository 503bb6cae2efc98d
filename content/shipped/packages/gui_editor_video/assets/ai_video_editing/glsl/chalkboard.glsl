// Coloured chalk on a school's board that was wiped before.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec3 seen = paintAt(uv);
	float tone = smoothstep(0.12, 0.9, lumaOf(seen));
	float dust = grainAt(place * 330.0);
	float wiped = grainAt(place * vec2(3.0, 9.0));
	vec2 at = turned(place, 0.7) * vec2(12.0, 84.0);
	float stroke = abs(fract(at.y + 1.2 * grainAt(at * vec2(0.4, 0.03))) - 0.5) * 2.0;
	float fill = tone * smoothstep(0.0, 0.5, 1.5 * tone - 0.6 * stroke - 0.4 * dust);
	vec3 hue = clamp(mix(vec3(1.0), (seen + 0.06) / (lumaOf(seen) + 0.06), 1.2), 0.0, 1.8);
	vec3 drawn = mix(vec3(0.07, 0.14, 0.12), vec3(0.14, 0.22, 0.19), 0.7 * wiped + 0.2 * dust);
	drawn = mix(drawn, clamp(0.95 * hue, 0.0, 1.0), 0.9 * fill);
	float ink = inkAt(uv + 0.0015 * (dust - 0.5), 0.7) * smoothstep(0.05, 0.6, dust + 0.2);
	drawn = mix(drawn, vec3(0.98, 0.98, 0.94), ink * (1.0 - 0.5 * fill));
	return styled(uv, drawn);
}
