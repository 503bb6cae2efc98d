// Drops in and bounces.
bool outside(vec2 at) {
	vec2 halfPixel = 0.5 / vec2(uResX, uResY);
	return any(lessThan(at, -halfPixel)) || any(greaterThan(at, 1.0 + halfPixel));
}

vec4 animate(vec2 uv) {
	float x = 1.0 - time;
	float height = abs(cos(time * 9.4248)) * x * x;
	vec2 at = vec2(uv.x, uv.y - height);
	return outside(at) ? vec4(0.0) : getVideoColor(at);
}
