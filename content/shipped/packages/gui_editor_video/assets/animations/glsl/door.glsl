// Swings open like a door hung on the left.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 2.2);
	float hinge = 0.5 * uShare * uResX / shortSide;
	vec2 place = roundFrom(uv) + vec2(hinge, 0.0);
	vec2 at = turnedAway(place, left * 1.52) - vec2(hinge, 0.0);
	return getMovedColor(backFrom(at)) * step(0.0, place.x + 0.002) * smoothstep(0.0, 0.15, time);
}
