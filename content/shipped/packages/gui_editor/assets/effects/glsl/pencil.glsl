// Drawn with a pencil on paper.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float luma = lumaOf(color.rgb);
	float soft = lumaOf(getSoftColor(uv).rgb);
	float line = min(1.0, (luma + 0.03) / (soft * 0.97 + 0.03));
	line = smoothstep(0.35, 0.98, line);
	float tooth = 0.5 * hillsAt(place * 330.0 + 700.0) + 0.5 * hillsAt(place * 170.0 + 300.0);
	vec2 way = turned(place, 0.8);
	float stroke = hillsAt(vec2(way.x * 34.0 + 90.0, way.y * 300.0 + 900.0));
	float shade = smoothstep(0.62, 0.1, soft) * 0.75;
	float lead = (1.0 - line) * (0.75 + 0.4 * tooth) + shade * smoothstep(0.25, 0.8, stroke * 0.6 + tooth * 0.5);
	vec3 drawn = mix(vec3(0.97, 0.955, 0.925) - 0.035 * tooth, vec3(0.17, 0.17, 0.2), clamp(lead, 0.0, 0.92));
	return vec4(mix(color.rgb, drawn * color.a, uIntensity), color.a);
}
