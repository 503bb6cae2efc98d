// Settles from close up.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 3.0);
	return getVideoColor((uv - 0.5) / (1.0 + 1.1 * left) + 0.5) * min(time * 4.0, 1.0);
}
