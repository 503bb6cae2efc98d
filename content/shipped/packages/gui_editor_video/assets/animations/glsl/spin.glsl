// Turns into its place.
bool outside(vec2 at) {
	vec2 halfPixel = 0.5 / vec2(uResX, uResY);
	return any(lessThan(at, -halfPixel)) || any(greaterThan(at, 1.0 + halfPixel));
}

vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 3.0);
	float angle = left * 3.1416;
	float size = 1.0 - 0.8 * left;
	vec2 ratio = vec2(uResX / uResY, 1.0);
	vec2 from = (uv - 0.5) * ratio / size;
	vec2 at = vec2(cos(angle) * from.x - sin(angle) * from.y, sin(angle) * from.x + cos(angle) * from.y) / ratio + 0.5;
	return outside(at) ? vec4(0.0) : getVideoColor(at) * min(time * 3.0, 1.0);
}
