// The picture turns around its middle, the rim faster than the eye.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float reach = 0.42 * smoothstep(0.12, 0.85, length(place)) * uIntensity;
	float sway = 0.07 * sin(uTime * 1.6) * uIntensity;
	float start = chanceAt(uv * vec2(uResX, uResY)) * 0.7;
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 10; i++) {
		float angle = sway + reach * ((float(i) + start) / 10.0 - 0.5);
		sum += getVideoColor(mirrored(backFrom(turned(place, angle) * (1.0 - 0.05 * uIntensity))));
	}
	return sum / 10.0;
}
