// The world turns around whom one looks at.
vec4 effect(vec2 uv) {
	vec2 from = roundFrom(uv) - eyePoint();
	float reach = 0.5 * smoothstep(0.95, 1.8, awayFromFace(from)) * uIntensity;
	vec2 at = turned(from, 0.05 * sin(uTime * 1.6) * uIntensity + reach * (unevenAt(uv) / 16.0 - 0.5));
	if (reach < 0.001) return getVideoColor(mirrored(backFrom(eyePoint() + at)));
	vec2 turn = vec2(cos(reach / 16.0), sin(reach / 16.0));
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 16; i++) {
		sum += getVideoColor(mirrored(backFrom(eyePoint() + at)));
		at = vec2(turn.x * at.x - turn.y * at.y, turn.y * at.x + turn.x * at.y);
	}
	return sum / 16.0;
}
