// The camera is torn upwards.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	float speed = sin(progress * 3.1416) * 0.3;
	float start = unevenAt(uv);
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 18; i++) {
		vec2 at = mirrored(vec2(uv.x, uv.y + way * 2.0 + speed * ((float(i) + start) / 18.0 - 0.5)));
		sum += progress < 0.5 ? getFromColor(at) : getToColor(at);
	}
	return sum / 18.0;
}
