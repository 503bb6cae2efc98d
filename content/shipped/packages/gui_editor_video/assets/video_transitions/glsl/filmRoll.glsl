// The film runs on in the projector, picture after picture, until the next clip stands.
vec4 pictureAt(vec2 uv) {
	float gap = 1.05;
	float number = floor(uv.y / gap);
	float y = uv.y - number * gap;
	if (y > 1.0) return vec4(0.02, 0.02, 0.02, 1.0);
	return mod(number, 2.0) < 0.5 ? getFromColor(vec2(uv.x, y)) : getToColor(vec2(uv.x, y));
}

vec4 transition(vec2 uv) {
	float way = progress * progress * progress * (progress * (progress * 6.0 - 15.0) + 10.0);
	float speed = 30.0 * progress * progress * (1.0 - progress) * (1.0 - progress);
	float start = chanceAt(uv * vec2(uResX, uResY));
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 9; i++)
		sum += pictureAt(vec2(uv.x, uv.y + way * 3.15 + speed * 0.11 * ((float(i) + start) / 9.0 - 0.5) * step(0.01, speed)));
	return sum / 9.0;
}
