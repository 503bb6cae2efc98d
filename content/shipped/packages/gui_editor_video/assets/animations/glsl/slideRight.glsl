// Comes in from the left.
vec4 animate(vec2 uv) {
	return getMovedColor(uv + vec2(pow(1.0 - time, 3.0), 0.0));
}
