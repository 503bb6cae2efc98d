// Built out of small toy bricks.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	float count = 58.0;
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
	brick = floor(clamp(luma + (brick - luma) * 1.35, 0.0, 1.0) * 7.0 + 0.5) / 7.0 * 0.94 + 0.03;
	float away = length(from);
	float light = dot(from, vec2(-0.7071, 0.7071));
	float rim = smoothstep(0.06, 0.0, abs(away - 0.3)) * light * 1.5;
	float shadow = smoothstep(0.36, 0.28, length(from - vec2(0.09, -0.09))) * smoothstep(0.28, 0.33, away);
	vec2 edge = 0.5 - abs(from);
	float joint = smoothstep(0.0, 0.045, min(edge.x, edge.y));
	vec3 built = brick * (1.0 - 0.45 * shadow) * (0.6 + 0.4 * joint) + rim * 0.6;
	return vec4(mix(color.rgb, clamp(built, 0.0, 1.0) * color.a, uIntensity), color.a);
}
