// Grows from the middle.
vec4 animate(vec2 uv) {
	float size = 1.0 - pow(1.0 - time, 3.0);
	return getMovedColor((uv - 0.5) / max(size, 0.001) + 0.5) * min(time * 4.0, 1.0);
}
