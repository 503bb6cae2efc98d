// Rain in three depths, on a greyer day.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float drops = 0.0;
	for (int i = 0; i < 3; i++) {
		float layer = float(i);
		vec2 at = vec2(place.x + place.y * 0.09, place.y) * (1.0 + layer * 0.7) * vec2(21.0, 1.35) + layer * 41.0;
		vec2 column = chancesAt(vec2(at.x, layer)).xy;
		at.y += uTime * (3.4 + 1.3 * column.x) + 20.0 * column.y;
		vec2 part = fract(at);
		vec2 dice = chancesAt(at).xy;
		float length_ = 0.25 + 0.3 * dice.x;
		float tail = smoothstep(0.0, 0.02, part.y) * smoothstep(length_, 0.0, part.y);
		float thin = smoothstep(0.13, 0.0, abs(part.x - 0.5));
		drops += tail * thin * step(0.42, dice.y) * (0.95 - 0.2 * layer);
	}
	vec4 color = getVideoColor(uv + vec2(0.0, drops * 0.012 * uIntensity));
	vec3 day = mix(color.rgb, vec3(lumaOf(color.rgb)), 0.24) * vec3(0.76, 0.82, 0.89);
	day = mix(day, vec3(0.56, 0.62, 0.68) * color.a, 0.04 + 0.1 * uv.y);
	day += (0.25 + 0.4 * lumaOf(color.rgb)) * drops * color.a;
	return vec4(mix(color.rgb, day, uIntensity), color.a);
}
