// The next clip comes in behind a hand that goes once around the clock.
vec4 transition(vec2 uv) {
	vec2 place = roundFrom(uv);
	float part = atan(place.x, place.y) / 6.2832;
	part += part < 0.0 ? 1.0 : 0.0;
	float soft = 0.004 / (length(place) + 0.01);
	float hand = progress * progress * (3.0 - 2.0 * progress) * (1.0 + soft);
	return mix(getToColor(uv), getFromColor(uv), smoothstep(hand - soft, hand, part));
}
