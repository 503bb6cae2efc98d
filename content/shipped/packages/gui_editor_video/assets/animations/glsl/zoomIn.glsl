// Grows from the middle.
bool outside(vec2 at) {
	vec2 halfPixel = 0.5 / vec2(uResX, uResY);
	return any(lessThan(at, -halfPixel)) || any(greaterThan(at, 1.0 + halfPixel));
}

vec4 animate(vec2 uv) {
	float size = 1.0 - pow(1.0 - time, 3.0);
	vec2 at = (uv - 0.5) / max(size, 0.001) + 0.5;
	return outside(at) ? vec4(0.0) : getVideoColor(at) * min(time * 3.0, 1.0);
}
