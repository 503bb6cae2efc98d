// Fog drifts over the ground.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 at = roundFrom(uv) * vec2(1.6, 2.6);
	float drift = uTime * 0.13;
	float fog = hillsAt(at + vec2(drift + 30.0, 7.0)) * 0.5;
	fog += hillsAt(at * 2.1 + vec2(drift * 1.9 + 60.0, 20.0 - drift * 0.4)) * 0.3;
	fog += hillsAt(at * 4.3 + vec2(drift * 3.1 + 90.0, 40.0)) * 0.2;
	fog = smoothstep(0.22, 0.85, fog + 0.42 * (0.55 - uv.y));
	vec3 soft = getSoftColor(uv).rgb;
	vec3 air = mix(vec3(0.8, 0.83, 0.86) * color.a, soft, 0.3);
	return vec4(mix(color.rgb, air, (0.12 + 0.8 * fog) * uIntensity), color.a);
}
