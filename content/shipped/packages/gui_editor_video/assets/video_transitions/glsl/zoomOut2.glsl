// The camera flies back: the last clip shrinks away, and the next one comes to rest.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	float speed = 4.0 * progress * (1.0 - progress);
	float part = smoothstep(0.38, 0.56, progress);
	float start = unevenAt(uv);
	vec4 from = vec4(0.0);
	vec4 to = vec4(0.0);
	for (int i = 0; i < 14; i++) {
		float blur = 1.0 + speed * speed * 0.34 * ((float(i) + start) / 14.0 - 0.5);
		if (part < 1.0) from += getFromColor((uv - 0.5) * (1.0 + way * 0.9) * blur + 0.5);
		if (part > 0.0) to += getToColor(mirrored((uv - 0.5) * (0.36 + 0.64 * way) * mix(blur, 1.0, way * way) + 0.5));
	}
	return mix(from, to, part) / 14.0;
}
