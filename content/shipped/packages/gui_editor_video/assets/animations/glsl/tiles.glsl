// Tiles turn up one after the other.
vec4 animate(vec2 uv) {
	float size = 0.2 * uShare;
	vec2 place = roundFrom(uv);
	vec2 cell = floor(place / size);
	float due = 0.65 * chanceAt(cell + 20.0);
	float open = clamp((time - due) / 0.35, 0.0, 1.0);
	open = 1.0 - pow(1.0 - open, 3.0);
	vec2 from = place / size - cell - 0.5;
	vec2 at = (cell + 0.5 + from / max(open, 0.001)) * size;
	vec2 away = abs(from) / max(open, 0.001);
	return getMovedColor(backFrom(at)) * step(max(away.x, away.y), 0.5001) * step(0.001, open);
}
