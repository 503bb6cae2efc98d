// Moves in slowly, as a camera would.
vec4 animate(vec2 uv) {
	float near = (1.0 - time) * (1.0 - time) * (1.0 + 2.0 * time);
	return getVideoColor((uv - 0.5) / (1.0 + 0.3 * near) + 0.5);
}
