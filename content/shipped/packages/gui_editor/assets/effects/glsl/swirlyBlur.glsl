// An old lens: sharp in the middle, and around it the light turns in circles.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float away = length(place);
	float reach = 0.3 * smoothstep(0.2, 0.75, away) * uIntensity;
	float start = chanceAt(uv * vec2(uResX, uResY));
	vec2 at = turned(place, reach * (start / 14.0 - 0.5));
	vec2 turn = vec2(cos(reach / 14.0), sin(reach / 14.0));
	vec4 sum = vec4(0.0);
	float total = 0.0;
	for (int i = 0; i < 14; i++) {
		vec4 color = getVideoColor(mirrored(backFrom(at)));
		// Lights stay lights when they are spread.
		float weight = 0.3 + 2.5 * pow(lumaOf(color.rgb), 4.0);
		sum += color * weight;
		total += weight;
		at = vec2(turn.x * at.x - turn.y * at.y, turn.y * at.x + turn.x * at.y);
	}
	vec4 seen = sum / total;
	return vec4(seen.rgb * (1.0 - 0.35 * uIntensity * smoothstep(0.4, 0.95, away)), seen.a);
}
