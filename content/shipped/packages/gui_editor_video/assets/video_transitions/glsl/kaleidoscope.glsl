// Mirrors fold the last clip into a star that opens as the next one.
vec4 transition(vec2 uv) {
	float strength = sin(progress * 3.1416);
	vec2 place = roundFrom(uv);
	float slice = 6.2832 / 6.0;
	float angle = atan(place.y, place.x) + progress * 2.5;
	float folded = abs(mod(angle, slice) - slice * 0.5) + 0.5 + progress;
	vec2 star = mirrored(backFrom(turned(vec2(length(place) * (1.0 - 0.3 * strength), 0.0), folded)));
	float part = smoothstep(0.3, 0.7, progress);
	vec4 inStar = mix(getFromColor(star), getToColor(star), part);
	vec4 plain = progress < 0.5 ? getFromColor(uv) : getToColor(uv);
	float most = length(vec2(uResX, uResY)) / shortSide * 0.5 + 0.1;
	float open = smoothstep(0.0, 0.4, progress) * smoothstep(1.0, 0.6, progress) * most;
	return mix(plain, inStar, smoothstep(open, open - 0.1, length(place)) * step(0.001, open));
}
