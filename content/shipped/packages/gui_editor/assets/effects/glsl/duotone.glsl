// Two colours tell everything.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	float luma = lumaOf(color.rgb);
	luma = mix(luma, luma * luma * (3.0 - 2.0 * luma), 0.6);
	vec3 tones = mix(vec3(0.13, 0.05, 0.4), vec3(0.93, 0.2, 0.45), smoothstep(0.0, 0.55, luma));
	tones = mix(tones, vec3(1.0, 0.86, 0.62), smoothstep(0.45, 1.0, luma));
	return vec4(mix(color.rgb, tones * color.a, uIntensity), color.a);
}
