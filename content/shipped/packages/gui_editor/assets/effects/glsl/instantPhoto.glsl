// An instant photo with its white frame, a little faded.
vec4 effect(vec2 uv) {
	vec4 plain = getVideoColor(uv);
	vec2 size = vec2(uResX, uResY) / shortSide;
	vec2 low = vec2(0.065, 0.2);
	vec2 inner = size - vec2(0.13, 0.265);
	vec2 at = (uv * size - low) / inner;
	float scale = max(inner.x / size.x, inner.y / size.y);
	vec2 there = (at - 0.5) * inner / size / scale + 0.5;
	vec4 color = getVideoColor(there);
	vec3 faded = mix(color.rgb, vec3(lumaOf(color.rgb)), 0.16);
	faded = vec3(0.085, 0.1, 0.12) + faded * (vec3(0.98, 0.955, 0.87) - vec3(0.085, 0.1, 0.12));
	faded *= 1.0 - 0.28 * smoothstep(0.45, 0.85, length(at - 0.5));
	vec2 edge = (0.5 - abs(at - 0.5)) * inner * shortSide;
	float inside = clamp(min(edge.x, edge.y) + 0.5, 0.0, 1.0);
	float shadow = 0.1 * smoothstep(-0.006 * shortSide, 0.0, min(edge.x, edge.y));
	vec3 frame = vec3(0.965, 0.955, 0.93) - 0.022 * hillsAt(roundFrom(uv) * 190.0 + 500.0) - shadow;
	return mix(plain, vec4(mix(frame, faded * color.a, inside), 1.0), uIntensity);
}
