// Flies through the last clip into the next one.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	float speed = sin(progress * 3.1416);
	float part = smoothstep(0.42, 0.58, progress);
	float start = unevenAt(uv);
	vec4 from = vec4(0.0);
	vec4 to = vec4(0.0);
	for (int i = 0; i < 16; i++) {
		float blur = (float(i) + start) * 0.02 * speed;
		if (part < 1.0) from += getFromColor((uv - 0.5) / (1.0 + way * 1.9 + blur) + 0.5);
		if (part > 0.0) to += getToColor(mirrored((uv - 0.5) / (0.45 + 0.55 * way + blur * 0.5) + 0.5));
	}
	return mix(from, to, part) / 16.0;
}
