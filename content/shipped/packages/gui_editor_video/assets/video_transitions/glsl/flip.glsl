// The picture turns over; its back is the next clip.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	float angle = way * 3.1416;
	float size = 1.0 - 0.22 * sin(angle);
	bool isNext = way > 0.5;
	vec2 at = backFrom(turnedAway(roundFrom(uv) / size, isNext ? angle - 3.1416 : angle));
	vec4 color = isNext ? getToColor(at) : getFromColor(at);
	color.rgb *= 0.45 + 0.55 * abs(cos(angle));
	return mix(vec4(0.0, 0.0, 0.0, 1.0), color, isInside(at));
}
