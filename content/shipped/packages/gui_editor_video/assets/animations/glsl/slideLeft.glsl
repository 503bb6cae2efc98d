// Comes in from the right.
bool outside(vec2 at) {
	vec2 halfPixel = 0.5 / vec2(uResX, uResY);
	return any(lessThan(at, -halfPixel)) || any(greaterThan(at, 1.0 + halfPixel));
}

vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 3.0);
	vec2 at = vec2(uv.x - left, uv.y);
	return outside(at) ? vec4(0.0) : getVideoColor(at);
}
