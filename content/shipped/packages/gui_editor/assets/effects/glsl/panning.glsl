// The camera follows what is in the middle, and the world rushes by.
vec4 effect(vec2 uv) {
	vec2 from = roundFrom(uv) * vec2(0.85, 1.0);
	float reach = 0.17 * smoothstep(0.16, 0.5, length(from)) * uIntensity;
	float start = chanceAt(uv * vec2(uResX, uResY));
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 16; i++) {
		float x = uv.x + reach * ((float(i) + start) / 16.0 - 0.5);
		sum += getVideoColor(mirrored(vec2(x, uv.y)));
	}
	return sum / 16.0;
}
