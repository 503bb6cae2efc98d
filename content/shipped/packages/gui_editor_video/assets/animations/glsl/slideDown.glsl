// Comes down from above.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 3.0) * uShare;
	return getMovedColor(uv - vec2(0.0, left)) * arrival();
}
