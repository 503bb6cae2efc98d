// Seen through night goggles: little light, much of it, and all green.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 middle = vec2(uResX, uResY) / shortSide * 0.5;
	vec2 half_ = max(middle - 0.5, vec2(0.0));
	vec2 beyond = max(abs(place) - half_, vec2(0.0));
	float rim = smoothstep(0.5, 0.44, length(beyond));
	float light = lumaOf(mix(calmAt(uv), color.rgb, 0.6));
	float glow = lumaOf(getSoftColor(uv).rgb);
	float seen = pow(light, 0.55) * 0.85 + 0.45 * glow * glow;
	float grain = chanceAt(floor(uv * vec2(uResX, uResY) * 480.0 / shortSide) + 131.0 * floor(uSeconds * 24.0));
	seen += 0.07 * (grain - 0.5);
	seen *= 0.9 + 0.1 * sin(place.y * 1300.0);
	vec3 drawn = vec3(0.16, 1.0, 0.32) * seen + vec3(0.5) * smoothstep(0.8, 1.3, seen);
	drawn *= rim * (1.0 - 0.5 * dot(place, place));
	return vec4(mix(color.rgb, clamp(drawn, 0.0, 1.0) * color.a, uIntensity), color.a);
}
