// The edges rush past while the middle stays sharp.
vec4 effect(vec2 uv) {
	float push = (0.8 + 0.2 * sin(uTime * 2.6)) * uIntensity;
	vec2 from = uv - 0.5;
	float away = length(roundFrom(uv));
	float reach = 0.3 * push * smoothstep(0.08, 0.75, away);
	float start = chanceAt(uv * vec2(uResX, uResY)) * 0.7;
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 8; i++) sum += getVideoColor(0.5 + from * (1.0 - reach * (float(i) + start) / 8.0));
	return sum / 8.0;
}
