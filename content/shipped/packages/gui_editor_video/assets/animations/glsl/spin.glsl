// Turns into its place.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 3.0);
	vec2 place = turned(roundFrom(uv), left * 3.1416) / (1.0 - 0.85 * left);
	return getMovedColor(backFrom(place)) * min(time * 4.0, 1.0);
}
