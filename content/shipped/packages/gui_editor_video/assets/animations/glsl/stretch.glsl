// Snaps together like a rubber band.
vec4 animate(vec2 uv) {
	float left = exp(-5.0 * time) * cos(time * 15.0) * (1.0 - time);
	vec2 size = vec2(1.0 + 1.6 * left, 1.0 - 0.75 * left);
	return getMovedColor((uv - 0.5) / max(size, 0.05) + 0.5) * min(time * 7.0, 1.0);
}
