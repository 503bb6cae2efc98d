// Light breaks through from above in long rays.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 sun = vec2(0.72 + 0.08 * sin(uTime * 0.3), 1.15);
	vec2 way = (min(sun, vec2(1.0)) - uv) / 5.0;
	vec3 light = vec3(0.0);
	vec2 at = uv + way * chanceAt(uv * vec2(uResX, uResY)) * 0.6;
	for (int i = 0; i < 5; i++) {
		vec3 there = getSoftColor(at).rgb;
		light += there * smoothstep(0.3, 0.85, there.g) * (1.0 - 0.12 * float(i));
		at += way;
	}
	vec2 from = roundFrom(uv) - roundFrom(sun);
	float angle = atan(from.x, -from.y);
	float beams = sin(angle * 19.0 + uTime * 0.25) + sin(angle * 31.0 - uTime * 0.33 + 2.0) + 0.6 * sin(angle * 67.0 + uTime * 0.2);
	beams = smoothstep(0.1, 2.2, beams);
	vec3 warm = vec3(1.0, 0.87, 0.62);
	vec3 shine = light * 0.17 * warm + warm * (beams * 0.85 + 0.16) * exp(-0.85 * length(from));
	shine = min(shine * uIntensity, 1.0);
	vec3 shaded = color.rgb * mix(1.0, 0.86, uIntensity);
	return vec4(color.a - (color.a - shaded) * (1.0 - shine), color.a);
}
