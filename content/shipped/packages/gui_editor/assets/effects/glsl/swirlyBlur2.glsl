// An old lens: sharp in the middle, and around it the light turns in circles.
vec4 effect(vec2 uv) {
	vec2 from = roundFrom(uv) - eyePoint();
	float away = awayFromFace(from);
	float reach = 0.32 * smoothstep(0.85, 2.1, away) * uIntensity;
	vec2 at = turned(from, reach * (unevenAt(uv) / 18.0 - 0.5));
	vec2 turn = vec2(cos(reach / 18.0), sin(reach / 18.0));
	vec4 sum = vec4(0.0);
	float total = 0.0;
	for (int i = 0; i < 18; i++) {
		vec4 color = getVideoColor(mirrored(backFrom(eyePoint() + at)));
		// Lights stay lights when they are spread.
		float weight = 0.3 + 2.5 * pow(lumaOf(color.rgb), 4.0);
		sum += color * weight;
		total += weight;
		at = vec2(turn.x * at.x - turn.y * at.y, turn.y * at.x + turn.x * at.y);
	}
	vec4 seen = sum / total;
	return vec4(seen.rgb * (1.0 - 0.35 * uIntensity * smoothstep(1.2, 2.8, away)), seen.a);
}
