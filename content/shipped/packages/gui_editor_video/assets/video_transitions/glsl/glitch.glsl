// The picture breaks up and comes back as the next one.
vec4 transition(vec2 uv) {
	float strength = sin(progress * 3.1416);
	float beat = floor(progress * 14.0);
	float band = floor(uv.y * (6.0 + 20.0 * chanceAt(vec2(beat, 2.0))));
	float jump = (chanceAt(vec2(band, beat)) - 0.5) * 0.35 * strength * step(0.4, chanceAt(vec2(beat, band + 7.0)));
	vec2 at = mirrored(vec2(uv.x + jump, uv.y));
	vec2 parting = vec2(0.035 * strength * chanceAt(vec2(beat, 5.0)), 0.0);
	bool isNext = 0.15 + 0.7 * chanceAt(vec2(band, 3.0)) < progress;
	vec4 color = isNext ? getToColor(at) : getFromColor(at);
	color.r = (isNext ? getToColor(mirrored(at + parting)) : getFromColor(mirrored(at + parting))).r;
	color.b = (isNext ? getToColor(mirrored(at - parting)) : getFromColor(mirrored(at - parting))).b;
	return color;
}
