// Falls into place in torn bands and stray colours.
vec4 animate(vec2 uv) {
	float left = 1.0 - time;
	float beat = floor(uSeconds * 16.0);
	float band = floor(uv.y * (6.0 + 14.0 * chanceAt(vec2(beat, 1.0))));
	float jump = (chanceAt(vec2(band, beat)) - 0.5) * 0.5 * left * step(0.45, chanceAt(vec2(beat, band)));
	float parting = 0.05 * left;
	vec4 color = getMovedColor(uv + vec2(jump, 0.0));
	vec4 red = getMovedColor(uv + vec2(jump + parting, 0.0));
	vec4 blue = getMovedColor(uv + vec2(jump - parting, 0.0));
	vec4 seen = vec4(red.r, color.g, blue.b, max(color.a, max(red.a, blue.a)));
	return seen * step(left * 0.75, chanceAt(vec2(band, beat + 40.0)) + time * 0.5);
}
