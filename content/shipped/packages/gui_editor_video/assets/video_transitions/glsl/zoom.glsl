// Flies through the last clip into the next one.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	float speed = sin(progress * 3.1416);
	float part = smoothstep(0.4, 0.6, progress);
	float start = chanceAt(uv * vec2(uResX, uResY));
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 9; i++) {
		float blur = (float(i) + start) * 0.035 * speed;
		vec2 from = (uv - 0.5) / (1.0 + way * 1.9 + blur) + 0.5;
		vec2 to = (uv - 0.5) / (0.45 + 0.55 * way + blur * 0.5) + 0.5;
		sum += mix(getFromColor(from), getToColor(mirrored(to)), part);
	}
	return sum / 9.0;
}
