// Appears out of nothing.
vec4 animate(vec2 uv) {
	return getVideoColor(uv) * time;
}
