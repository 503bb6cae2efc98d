// The picture turns around its middle, the rim faster than the eye.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float reach = 0.42 * smoothstep(0.12, 0.85, length(place)) * uIntensity;
	float sway = 0.07 * sin(uTime * 1.6) * uIntensity;
	float start = chanceAt(uv * vec2(uResX, uResY)) * 0.7;
	vec2 at = turned(place, sway + reach * (start / 7.0 - 0.5)) * (1.0 - 0.05 * uIntensity);
	vec2 turn = vec2(cos(reach / 7.0), sin(reach / 7.0));
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 7; i++) {
		sum += getVideoColor(mirrored(backFrom(at)));
		at = vec2(turn.x * at.x - turn.y * at.y, turn.y * at.x + turn.x * at.y);
	}
	return sum / 7.0;
}
