// Turns towards the viewer like a card.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 2.0);
	vec2 place = turnedAway(roundFrom(uv), left * 1.5);
	return getMovedColor(backFrom(place)) * smoothstep(0.0, 0.15, time);
}
