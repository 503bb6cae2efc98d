// Drawn with crayons: waxy colours that leave the paper's grain free.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 soft = getSoftColor(uv).rgb;
	float line = smoothstep(0.5, 0.97, (lumaOf(color.rgb) + 0.05) / (lumaOf(soft) + 0.05));
	float tooth = 0.6 * hillsAt(place * 300.0 + 700.0) + 0.4 * hillsAt(place * 130.0 + 300.0);
	vec3 mixed = mix(soft, color.rgb, 0.6);
	float luma = lumaOf(mixed);
	vec2 way = turned(place, luma > 0.45 ? 0.75 : -0.55);
	float stroke = 0.55 * hillsAt(vec2(way.x * 30.0 + 90.0, way.y * 170.0 + 900.0)) + 0.45 * tooth;
	vec3 pigment = clamp(luma + (mixed - luma) * 1.55, 0.0, 1.0);
	float strength = clamp(1.18 - 0.5 * luma, 0.0, 1.0);
	float cover = smoothstep(0.0, 0.5, strength - 0.85 * stroke);
	vec3 paper = vec3(0.98, 0.97, 0.945) - 0.03 * tooth;
	vec3 drawn = mix(mix(paper, pigment, 0.5 + 0.35 * (1.0 - luma)), pigment * (0.9 + 0.14 * stroke), cover);
	drawn *= mix(vec3(0.42, 0.38, 0.4), vec3(1.0), line);
	return vec4(mix(color.rgb, drawn * color.a, uIntensity), color.a);
}
