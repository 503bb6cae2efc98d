// Comes in from the right.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 3.0) * uShare;
	return getMovedColor(uv - vec2(left, 0.0)) * arrival();
}
