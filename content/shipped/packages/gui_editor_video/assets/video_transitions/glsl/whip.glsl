// The camera is torn sideways.
// Pictures go on mirrored beyond their sides, so that no edge flies past.
vec2 mirrored(float x, float y) {
	return vec2(abs(mod(x + 1.0, 2.0) - 1.0), y);
}

vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	float speed = sin(progress * 3.1416) * 0.12;
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 9; i++) {
		vec2 at = mirrored(uv.x + way * 2.0 + speed * (float(i) / 8.0 - 0.5), uv.y);
		sum += progress < 0.5 ? getFromColor(at) : getToColor(at);
	}
	return sum / 9.0;
}
