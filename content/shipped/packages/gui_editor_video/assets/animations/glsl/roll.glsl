// Rolls in like a wheel.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 2.5);
	vec2 place = roundFrom(uv) + vec2(left * 1.3 * uShare * uResX / shortSide, 0.0);
	return getMovedColor(backFrom(turned(place, -left * 4.7))) * arrival();
}
