// One lamp shows what matters, and the rest sinks into soft darkness.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec4 soft = getSoftColor(uv);
	float dark = smoothstep(0.8, 1.9, awayFromFace(roundFrom(uv) - eyePoint()));
	vec3 seen = mix(color.rgb * 1.12, mix(color.rgb, soft.rgb, 0.6) * vec3(0.16, 0.18, 0.26), dark);
	return vec4(mix(color.rgb, min(seen, 1.0), uIntensity), color.a);
}
