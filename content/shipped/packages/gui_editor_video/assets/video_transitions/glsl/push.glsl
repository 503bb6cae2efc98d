// The next clip pushes the last one out to the left.
vec4 transition(vec2 uv) {
	float left = 1.0 - progress;
	float x = uv.x + 1.0 - left * left * left * (left * (left * 6.0 - 15.0) + 10.0);
	return x < 1.0 ? getFromColor(vec2(x, uv.y)) : getToColor(vec2(x - 1.0, uv.y));
}
