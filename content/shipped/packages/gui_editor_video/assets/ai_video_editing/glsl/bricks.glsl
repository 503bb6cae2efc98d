// Built of small plastic bricks, seen from above.
vec4 effect(vec2 uv) {
	vec2 at = roundFrom(uv) * 66.0;
	vec2 cell = floor(at);
	vec2 inside = at - cell - 0.5;
	vec3 seen = paintAt(backFrom((cell + 0.5) / 66.0));
	float light = lumaOf(seen);
	vec3 plastic = clamp(mix(vec3(light), seen, 1.6), 0.0, 1.0);
	plastic = 0.04 + 0.96 * plastic * (floor(light * 7.0 + 0.5) / 7.0 + 0.05) / (light + 0.05);
	float far = length(inside);
	float stud = smoothstep(0.34, 0.31, far);
	float rim = smoothstep(0.07, 0.0, abs(far - 0.32));
	float lit = dot(inside / max(far, 0.01), vec2(-0.7, 0.7));
	float shadow = smoothstep(0.42, 0.3, length(inside - vec2(0.09, -0.09))) * (1.0 - stud);
	vec2 edge = smoothstep(vec2(0.5), vec2(0.44), abs(inside));
	vec3 drawn = plastic * (0.96 + 0.09 * stud - 0.35 * shadow) * (0.72 + 0.28 * edge.x * edge.y);
	drawn += 0.22 * rim * lit;
	return styled(uv, clamp(drawn, 0.0, 1.0));
}
