// Shows its back and comes around again.
vec4 animate(vec2 uv) {
	float way = clamp(uSeconds / uLength, 0.0, 1.0);
	way = way * way * (3.0 - 2.0 * way);
	float size = 1.0 - 0.18 * sin(way * 3.1416);
	vec2 place = turnedAway(roundFrom(uv) / size, way * 6.2832);
	vec4 color = getMovedColor(backFrom(place));
	return vec4(color.rgb * (0.55 + 0.45 * abs(cos(way * 6.2832))), color.a);
}
