// Two halves meet in the middle.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 3.0) * 0.5;
	float side = uv.x < 0.5 ? 1.0 : -1.0;
	vec2 at = uv + vec2(side * left, 0.0);
	return getMovedColor(at) * step(0.0, (0.5 - at.x) * side);
}
