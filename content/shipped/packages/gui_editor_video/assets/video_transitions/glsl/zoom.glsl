// Flies through the last clip into the next one.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	vec4 from = vec4(0.0);
	vec4 to = vec4(0.0);
	for (int i = 0; i < 6; i++) {
		float blur = float(i) * 0.02 * sin(progress * 3.1416);
		from += getFromColor((uv - 0.5) / (1.0 + way * 1.5 + blur) + 0.5);
		to += getToColor((uv - 0.5) / (0.6 + 0.4 * way + blur) + 0.5);
	}
	return mix(from, to, smoothstep(0.35, 0.65, progress)) / 6.0;
}
