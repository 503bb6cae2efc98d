// Springs open, a little too far at first.
vec4 animate(vec2 uv) {
	float size = 1.0 - exp(-6.5 * time) * cos(time * 13.0) * (1.0 - time);
	return getMovedColor((uv - 0.5) / max(size, 0.001) + 0.5) * min(time * 8.0, 1.0);
}
