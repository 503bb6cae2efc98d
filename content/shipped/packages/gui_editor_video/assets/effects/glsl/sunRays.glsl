// Light breaks through from above in long rays.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 sun = vec2(0.72 + 0.08 * sin(uTime * 0.3), 1.12);
	vec2 way = (sun - uv) / 12.0;
	vec3 light = vec3(0.0);
	vec2 at = uv + way * chanceAt(uv * vec2(uResX, uResY)) * 0.6;
	float fading = 1.0;
	for (int i = 0; i < 9; i++) {
		vec3 there = getSoftColor(at).rgb;
		light += there * smoothstep(0.35, 0.9, lumaOf(there)) * fading;
		fading *= 0.93;
		at += way;
	}
	vec2 from = roundFrom(uv) - roundFrom(sun);
	float angle = atan(from.x, -from.y);
	float beams = hillsAt(vec2(angle * 14.0 + 40.0, uTime * 0.3)) * hillsAt(vec2(angle * 31.0 + 90.0, uTime * 0.45 + 9.0));
	vec3 shine = light * 0.12 * vec3(1.0, 0.9, 0.7) + vec3(1.0, 0.84, 0.58) * beams * 1.1 * exp(-0.9 * length(from));
	shine = min(shine * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - shine), color.a);
}
