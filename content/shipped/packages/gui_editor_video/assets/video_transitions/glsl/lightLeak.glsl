// Warm light washes over the film and leaves the next clip behind.
vec4 transition(vec2 uv) {
	vec2 place = roundFrom(uv);
	float front = (progress * 3.4 - 1.2) * 0.5 * uResX / shortSide * 1.15;
	float away = place.x - front + 0.12 * sin(place.y * 4.0 + progress * 5.0) + 0.1 * hillsAt(place * 3.0 + 20.0);
	float part = smoothstep(0.12, -0.12, away) * smoothstep(0.1, 0.3, progress);
	part = max(part, smoothstep(0.75, 0.95, progress));
	vec4 color = mix(getFromColor(uv), getToColor(uv), part);
	float strength = sin(progress * 3.1416);
	vec3 light = vec3(1.0, 0.82, 0.5) * exp(-16.0 * away * away) * 1.25;
	light += vec3(1.0, 0.38, 0.1) * exp(-3.2 * away * away);
	light = min(light * strength, 1.0);
	return vec4(1.0 - (1.0 - color.rgb) * (1.0 - light), max(color.a, light.r));
}
