// Goes out of focus, and comes back as the next clip.
vec4 transition(vec2 uv) {
	float reach = 0.055 * sin(progress * 3.1416);
	float part = smoothstep(0.3, 0.7, progress);
	float start = chanceAt(uv * vec2(uResX, uResY)) * 6.2832;
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 14; i++) {
		float angle = float(i) * 2.4 + start;
		vec2 way = vec2(cos(angle), sin(angle)) * sqrt((float(i) + 0.5) / 14.0) * reach;
		vec2 at = mirrored(uv + backFrom(way) - 0.5);
		sum += mix(getFromColor(at), getToColor(at), part);
	}
	return sum / 14.0;
}
