// The next clip pushes the last one out to the left.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	float x = uv.x + way;
	return x < 1.0 ? getFromColor(vec2(x, uv.y)) : getToColor(vec2(x - 1.0, uv.y));
}
