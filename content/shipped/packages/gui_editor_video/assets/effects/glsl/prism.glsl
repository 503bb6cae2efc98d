// A prism before the lens: rainbows at the rim, and the picture seen twice.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float away = length(place + vec2(0.06 * sin(uTime * 0.7), 0.05 * cos(uTime * 0.6)));
	float rim = smoothstep(0.2, 0.62, away) * uIntensity;
	vec2 way = normalize(place + 0.0001);
	vec3 double_;
	double_.r = getVideoColor(mirrored(uv - (backFrom(way * 0.13 * rim) - 0.5))).r;
	double_.g = getVideoColor(mirrored(uv - (backFrom(way * 0.16 * rim) - 0.5))).g;
	double_.b = getVideoColor(mirrored(uv - (backFrom(way * 0.19 * rim) - 0.5))).b;
	float angle = atan(place.y, place.x);
	vec3 rainbow = 0.5 + 0.5 * cos(6.2832 * (away * 2.3 + vec3(0.0, 0.33, 0.67)) + sin(angle * 2.0 + uTime * 0.8));
	vec3 seen = mix(color.rgb, max(double_, color.rgb * 0.75), 0.75 * rim);
	vec3 light = rainbow * rim * 0.34 * smoothstep(0.1, 0.8, 0.5 + 0.5 * sin(angle * 3.0 + uTime * 0.5));
	return vec4(color.a - (color.a - seen) * (1.0 - light), color.a);
}
