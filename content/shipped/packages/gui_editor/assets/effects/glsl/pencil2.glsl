// Drawn with a pencil on paper: fine outlines, and shadows hatched in layers.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float luma = lumaOf(color.rgb);
	float soft = lumaOf(getSoftColor(uv).rgb);
	float line = 1.0 - smoothstep(0.5, 0.97, (luma + 0.04) / (soft + 0.04));
	float tooth = 0.55 * hillsAt(place * 420.0 + 700.0) + 0.45 * hillsAt(place * 210.0 + 300.0);
	vec2 way = turned(place, 0.8);
	float first = hillsAt(vec2(way.x * 22.0 + 90.0, way.y * 330.0 + 900.0)) * 0.6 + tooth * 0.4;
	way = turned(place, 0.25);
	float second = hillsAt(vec2(way.x * 26.0 + 60.0, way.y * 330.0 + 500.0)) * 0.6 + tooth * 0.4;
	float tone = max(0.86 - mix(soft, luma, 0.8), 0.0) * 1.12;
	float lead = pow(tone, 1.15) * (0.3 + 0.95 * first);
	lead += 0.55 * smoothstep(0.45, 1.0, tone) * second;
	lead = min(lead, 0.8) + line * (0.3 + 0.35 * tooth);
	vec3 drawn = mix(vec3(0.975, 0.965, 0.94) - 0.03 * tooth, vec3(0.15, 0.15, 0.18), clamp(lead, 0.0, 0.88));
	return vec4(mix(color.rgb, drawn * color.a, uIntensity), color.a);
}
