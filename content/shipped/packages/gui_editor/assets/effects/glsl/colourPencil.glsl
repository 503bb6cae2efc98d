// Drawn with coloured pencils.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 soft = getSoftColor(uv).rgb;
	vec3 lines = min(vec3(1.0), (color.rgb + 0.04) / (soft * 0.96 + 0.04));
	float line = smoothstep(0.4, 1.0, lumaOf(lines));
	float tooth = hillsAt(place * 280.0 + 700.0);
	vec2 way = turned(place, 0.7);
	float stroke = hillsAt(vec2(way.x * 26.0 + 90.0, way.y * 240.0 + 900.0)) * 0.65 + tooth * 0.35;
	vec3 mixed = mix(soft, color.rgb, 0.55);
	float luma = lumaOf(mixed);
	vec3 pigment = clamp(luma + (mixed - luma) * 1.5, 0.0, 1.0);
	float strength = clamp(1.15 - luma * 0.75, 0.0, 1.0) * smoothstep(0.12, 0.62, stroke + 0.3 * (1.0 - luma));
	vec3 paper = vec3(0.975, 0.965, 0.94) - 0.03 * tooth;
	vec3 drawn = mix(paper, pigment * 0.95, strength * 0.92);
	drawn *= mix(vec3(0.35), vec3(1.0), line);
	return vec4(mix(color.rgb, drawn * color.a, uIntensity), color.a);
}
