// The next clip pushes the last one out at the top.
vec4 transition(vec2 uv) {
	float left = 1.0 - progress;
	float y = uv.y - 1.0 + left * left * left * (left * (left * 6.0 - 15.0) + 10.0);
	return y > 0.0 ? getFromColor(vec2(uv.x, y)) : getToColor(vec2(uv.x, y + 1.0));
}
