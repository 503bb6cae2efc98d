// The camera follows whom one looks at, and the world rushes by.
vec4 effect(vec2 uv) {
	vec2 from = roundFrom(uv) - eyePoint();
	// The body below stays with the head.
	float away = awayFromFace(from * vec2(1.0, from.y < 0.0 ? 0.45 : 1.0));
	float reach = 0.2 * smoothstep(0.85, 1.7, away) * uIntensity;
	float start = unevenAt(uv);
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 20; i++) {
		float x = uv.x + reach * ((float(i) + start) / 20.0 - 0.5);
		sum += getVideoColor(mirrored(vec2(x, uv.y)));
	}
	return sum / 20.0;
}
