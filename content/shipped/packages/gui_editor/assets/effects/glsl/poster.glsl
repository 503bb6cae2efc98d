// Cut out of paper in a few colours.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec3 sum = color.rgb;
	vec2 way = vec2(0.006, 0.0);
	for (int i = 0; i < 6; i++) {
		sum += getVideoColor(uv + backFrom(way) - 0.5).rgb;
		way = vec2(0.5 * way.x - 0.866 * way.y, 0.866 * way.x + 0.5 * way.y);
	}
	float luma = lumaOf(mix(sum / 7.0, getSoftColor(uv).rgb, 0.3));
	float blur = 0.012;
	vec3 cut = vec3(0.06, 0.11, 0.24);
	cut = mix(cut, vec3(0.78, 0.14, 0.17), smoothstep(0.2 - blur, 0.2 + blur, luma));
	cut = mix(cut, vec3(0.36, 0.6, 0.66), smoothstep(0.4 - blur, 0.4 + blur, luma));
	cut = mix(cut, vec3(0.97, 0.89, 0.68), smoothstep(0.62 - blur, 0.62 + blur, luma));
	cut -= 0.03 * hillsAt(roundFrom(uv) * 260.0 + 700.0);
	return vec4(mix(color.rgb, cut * color.a, uIntensity), color.a);
}
