// Large pixels become smaller until the picture is there.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 1.5);
	if (left < 0.004) return getVideoColor(uv);
	float size = max(floor(left * 14.0) / 14.0 * 0.13 * uShare, 0.004);
	vec2 at = backFrom((floor(roundFrom(uv) / size) + 0.5) * size);
	return getMovedColor(at) * smoothstep(0.0, 0.25, time);
}
