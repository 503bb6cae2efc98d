// Gathers out of dust that the wind brings.
vec4 animate(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec2 own = (uv - 0.5) / uShare + 0.5;
	float grain = chanceAt(place * 190.0 + 500.0);
	float cloud = hillsAt(place * 7.0 + 30.0);
	float due = 0.55 * own.x + 0.25 * cloud + 0.2 * grain;
	float there = smoothstep(0.0, 0.16, time * 1.17 - due);
	vec2 blown = vec2(0.16, 0.07 * (grain - 0.3)) * (1.0 - there) * uShare;
	return getMovedColor(uv + blown) * there * mix(step(0.4, grain), 1.0, there);
}
