// Rushes in so fast that it blurs.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 3.0) * 1.2;
	float speed = 0.3 * pow(1.0 - time, 2.0);
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 9; i++) sum += getMovedColor(uv + vec2((left - speed * (float(i) / 8.0 - 0.5)) * uShare, 0.0));
	return sum / 9.0 * arrival();
}
