// A drop falls into the picture, and its waves bring the next clip.
vec4 transition(vec2 uv) {
	vec2 place = roundFrom(uv);
	float away = length(place);
	float most = length(vec2(uResX, uResY)) / shortSide * 0.5;
	float front = progress * (most + 0.5);
	float behind = front - away;
	float wave = sin(behind * 30.0) * exp(-5.0 * abs(behind - 0.12)) * smoothstep(0.0, 0.08, behind) * (1.0 - progress);
	vec2 at = mirrored(uv + backFrom(place / max(away, 0.001) * wave * 0.07) - 0.5);
	vec4 color = mix(getFromColor(at), getToColor(at), smoothstep(0.1, 0.4, behind));
	return vec4(color.rgb * (1.0 + 0.55 * wave), color.a);
}
