// The next clip opens in a growing heart, from where one looks at it.
vec4 transition(vec2 uv) {
	vec2 corner = vec2(uResX, uResY) / shortSide * 0.5 + abs(eyePoint());
	float size = 5.8 * pow(progress, 1.7) * length(corner);
	vec2 place = (roundFrom(uv) - eyePoint()) / max(size, 0.0001) * 1.6 + vec2(0.0, 0.12);
	float away = dot(place, place) - 0.25;
	float heart = away * away * away - place.x * place.x * place.y * place.y * place.y;
	return mix(getFromColor(uv), getToColor(uv), progress > 0.0 ? smoothstep(0.0004, -0.0004, heart) : 0.0);
}
