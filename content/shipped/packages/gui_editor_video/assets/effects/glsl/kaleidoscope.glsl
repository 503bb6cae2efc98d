// Six mirrors make a star that slowly turns.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float slice = 6.2832 / 6.0;
	float angle = atan(place.y, place.x) + uTime * 0.25;
	angle = abs(mod(angle, slice) - slice * 0.5);
	vec2 at = turned(vec2(length(place), 0.0), angle + 0.35 * sin(uTime * 0.4) + 0.6);
	vec4 star = getVideoColor(mirrored(backFrom(at * 0.9)));
	return mix(getVideoColor(uv), star, uIntensity);
}
