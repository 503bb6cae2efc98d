// One lamp shows what matters, and the rest sinks into soft darkness.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec4 soft = getSoftColor(uv);
	vec2 side = vec2(uResX, uResY) / shortSide;
	float away = length((uv - vec2(0.5, 0.54)) * mix(side, vec2(1.0), 0.35));
	float dark = smoothstep(0.2, 0.62, away);
	vec3 seen = mix(color.rgb * 1.1, mix(color.rgb, soft.rgb, 0.75) * vec3(0.2, 0.22, 0.3), dark);
	return vec4(mix(color.rgb, min(seen, 1.0), uIntensity), color.a);
}
