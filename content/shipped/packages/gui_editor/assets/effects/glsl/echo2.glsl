// The picture within itself, and once more, like sheets of card laid over each other.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 half_ = 0.5 * vec2(uResX, uResY) / shortSide;
	vec2 place = roundFrom(uv);
	vec3 seen = mix(color.rgb, getSoftColor(uv).rgb, 0.35);
	float luma = lumaOf(seen);
	seen = mix(vec3(luma), seen, 0.75) * 0.78;
	for (int i = 1; i < 4; i++) {
		float scale = 1.0 - 0.14 * float(i);
		vec2 size = half_ * scale - 0.035;
		vec2 from = abs(place) - size;
		float outside = length(max(from, 0.0)) + min(max(from.x, from.y), 0.0) - 0.035;
		vec2 below = abs(place + vec2(0.0, 0.012)) - size;
		float shadow = length(max(below, 0.0)) + min(max(below.x, below.y), 0.0) - 0.035;
		seen *= 1.0 - 0.5 * exp(-26.0 * max(shadow, 0.0));
		vec3 sheet = getVideoColor(backFrom(place / scale)).rgb;
		float grey = lumaOf(sheet);
		float own = float(i) / 3.0;
		sheet = mix(vec3(grey), sheet, 0.75 + 0.25 * own) * (0.78 + 0.22 * own);
		float edge = 1.5 / shortSide;
		seen = mix(seen, sheet, smoothstep(edge, -edge, outside));
	}
	return vec4(mix(color.rgb, seen * color.a, uIntensity), color.a);
}
