// Turns once around itself.
vec4 animate(vec2 uv) {
	float way = clamp(uSeconds / uLength, 0.0, 1.0);
	way = way * way * (3.0 - 2.0 * way);
	float size = 1.0 - 0.35 * sin(way * 3.1416);
	return getMovedColor(backFrom(turned(roundFrom(uv), way * 6.2832) / size));
}
