// Built out of small toy bricks.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	float count = 76.0;
	vec2 place = roundFrom(uv) * count;
	vec2 cell = floor(place) + 0.5;
	vec2 from = place - cell;
	vec3 sum = getVideoColor(backFrom(cell / count)).rgb * 2.0;
	for (int i = 0; i < 4; i++) {
		vec2 corner = vec2(float(i & 1), float(i >> 1)) * 0.5 - 0.25;
		sum += getVideoColor(backFrom((cell + corner) / count)).rgb;
	}
	vec3 brick = sum / 6.0;
	float luma = lumaOf(brick);
	float step_ = (floor(luma * 9.0) + 0.5) / 9.0;
	brick = clamp(step_ + (brick - luma) * 1.4, 0.0, 1.0) * 0.92 + 0.05;
	float away = length(from);
	float light = dot(from, vec2(-0.7071, 0.7071));
	float rim = smoothstep(0.07, 0.0, abs(away - 0.3)) * light * 1.1;
	float shadow = smoothstep(0.42, 0.28, length(from - vec2(0.08, -0.08))) * smoothstep(0.28, 0.33, away);
	vec2 edge = 0.5 - abs(from);
	float joint = smoothstep(0.0, 0.05, min(edge.x, edge.y));
	vec3 built = brick * (1.0 - 0.26 * shadow) * (0.8 + 0.2 * joint) + rim * 0.5 * (0.3 + luma);
	return vec4(mix(color.rgb, clamp(built, 0.0, 1.0) * color.a, uIntensity), color.a);
}
