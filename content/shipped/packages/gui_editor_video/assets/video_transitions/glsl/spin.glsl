// The camera spins around, and the next clip stands still.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	float speed = sin(progress * 3.1416);
	float start = chanceAt(uv * vec2(uResX, uResY));
	vec2 place = roundFrom(uv) / (1.0 + 0.5 * speed);
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 11; i++) {
		float blur = 0.55 * speed * ((float(i) + start) / 11.0 - 0.5);
		float angle = (progress < 0.5 ? way : way - 1.0) * 3.1416 + blur;
		vec2 at = mirrored(backFrom(turned(place, angle)));
		sum += progress < 0.5 ? getFromColor(at) : getToColor(at);
	}
	return sum / 11.0;
}
