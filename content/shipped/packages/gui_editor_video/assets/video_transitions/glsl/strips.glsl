// The last clip parts into strips that leave up and down in turn.
vec4 transition(vec2 uv) {
	float count = uResX > uResY ? 8.0 : 5.0;
	float strip = floor(uv.x * count);
	float way = clamp(progress * 1.4 - 0.4 * strip / (count - 1.0), 0.0, 1.0);
	way = way * way * way * (way * (way * 6.0 - 15.0) + 10.0);
	float y = uv.y + (mod(strip, 2.0) < 0.5 ? -way : way);
	if (y >= 0.0 && y <= 1.0) return getFromColor(vec2(uv.x, y));
	return getToColor(vec2(uv.x, fract(y)));
}
