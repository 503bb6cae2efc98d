// Painted with a broad brush: each place takes the calmest colour beside it.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float reach = 0.0042;
	vec3 best = color.rgb;
	float calm = 9.0;
	vec2 way = turned(vec2(reach, 0.0), 3.0 * hillsAt(place * 9.0 + 50.0));
	for (int i = 0; i < 8; i++) {
		vec2 side = vec2(-way.y, way.x) * 0.45;
		vec3 a = getVideoColor(uv + backFrom(way * 0.7) - 0.5).rgb;
		vec3 b = getVideoColor(uv + backFrom(way * 1.5 + side) - 0.5).rgb;
		vec3 c = getVideoColor(uv + backFrom(way * 1.5 - side) - 0.5).rgb;
		vec3 d = getVideoColor(uv + backFrom(way * 2.3) - 0.5).rgb;
		vec3 mean = (a + b + c + d) * 0.25;
		vec3 spread = abs(a - mean) + abs(b - mean) + abs(c - mean) + abs(d - mean);
		float unrest = spread.r + spread.g + spread.b;
		if (unrest < calm) {
			calm = unrest;
			best = mean;
		}
		way = vec2(0.7071 * way.x - 0.7071 * way.y, 0.7071 * way.x + 0.7071 * way.y);
	}
	float luma = lumaOf(best);
	vec3 paint = luma + (best - luma) * 1.25;
	vec2 brush = turned(place, 6.2832 * luma + 1.5 * hillsAt(place * 5.0 + 20.0));
	float ridge = hillsAt(vec2(brush.x * 40.0 + 400.0, brush.y * 260.0 + 900.0));
	float next = hillsAt(vec2(brush.x * 40.0 + 400.0, brush.y * 260.0 + 900.6));
	paint *= 1.0 + 0.34 * (ridge - next);
	return vec4(mix(color.rgb, clamp(paint, 0.0, 1.0) * color.a, uIntensity), color.a);
}
