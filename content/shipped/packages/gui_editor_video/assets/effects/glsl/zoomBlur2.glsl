// Everything rushes past but whom one looks at.
vec4 effect(vec2 uv) {
	vec2 from = roundFrom(uv) - eyePoint();
	float push = (0.85 + 0.15 * sin(uTime * 2.6)) * uIntensity;
	float reach = 0.4 * push * smoothstep(0.95, 1.8, awayFromFace(from));
	if (reach < 0.001) return getVideoColor(uv);
	float start = unevenAt(uv);
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 18; i++) sum += getVideoColor(backFrom(eyePoint() + from * (1.0 - reach * (float(i) + start) / 18.0)));
	return sum / 18.0;
}
