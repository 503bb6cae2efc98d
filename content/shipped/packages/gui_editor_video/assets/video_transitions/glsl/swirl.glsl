// Both clips are stirred into each other.
vec4 transition(vec2 uv) {
	vec2 place = roundFrom(uv);
	float inner = max(0.0, 1.0 - length(place) / (0.55 * length(vec2(uResX, uResY)) / shortSide));
	float way = progress * progress * (3.0 - 2.0 * progress);
	float angle = (way < 0.5 ? way : way - 1.0) * 22.0 * inner * inner;
	vec2 at = mirrored(backFrom(turned(place, angle)));
	return mix(getFromColor(at), getToColor(at), smoothstep(0.38, 0.62, progress));
}
