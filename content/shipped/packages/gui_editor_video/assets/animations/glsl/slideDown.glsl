// Comes down from above.
vec4 animate(vec2 uv) {
	return getMovedColor(uv - vec2(0.0, pow(1.0 - time, 3.0)));
}
