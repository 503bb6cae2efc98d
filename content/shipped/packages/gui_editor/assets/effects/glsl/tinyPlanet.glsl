// The world rolled up into a planet of its own.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float away = length(place);
	float around = atan(place.x, -place.y) / 6.2832 + 0.5;
	// Both halves mirror each other, so that no seam shows.
	float x = 1.0 - abs(around * 2.0 - 1.0);
	float y = 1.02 * pow(away / 0.62, 0.75);
	vec4 planet = getVideoColor(vec2(0.04 + 0.92 * x, clamp(y, 0.02, 0.985)));
	return mix(getVideoColor(uv), planet, uIntensity);
}
