// Appears out of nothing.
vec4 animate(vec2 uv) {
	return getVideoColor(uv) * time * time * (3.0 - 2.0 * time);
}
