// The view through a camcorder, with its frame, battery and running time.
float digit(int number, vec2 cell) {
	int rows[11] = int[11](31599, 9362, 31183, 31207, 18925, 31693, 31725, 9383, 31727, 31719, 1040);
	ivec2 at = ivec2(floor(cell));
	if (at.x < 0 || at.x > 2 || at.y < 0 || at.y > 4) return 0.0;
	return float((rows[number] >> ((4 - at.y) * 3 + at.x)) & 1);
}

float box(vec2 place, vec2 middle, vec2 size) {
	vec2 away = abs(place - middle) - size;
	return step(max(away.x, away.y), 0.0);
}

vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 corner = vec2(uResX, uResY) / shortSide * 0.5 - 0.055;
	vec2 near = corner - abs(place);
	float frame = step(0.0, min(near.x, near.y)) * step(min(near.x, near.y), 0.004) * step(max(near.x, near.y), 0.09);
	float cross = box(place, vec2(0.0), vec2(0.03, 0.0012)) + box(place, vec2(0.0), vec2(0.0012, 0.03));

	vec2 top = vec2(-corner.x, corner.y) + vec2(0.045, -0.05);
	float lamp = smoothstep(0.0145, 0.0125, length(place - top)) * step(fract(uTime), 0.6);
	int seconds = int(mod(uTime, 3600.0));
	int digits[5] = int[5](seconds / 600, (seconds / 60) % 10, 10, (seconds / 10) % 6, seconds % 10);
	float marks = 0.0;
	vec2 cell = (place - top - vec2(0.032, -0.0165)) / 0.0066;
	for (int i = 0; i < 5; i++) marks += digit(digits[i], cell - vec2(float(i) * 4.0, 0.0));

	vec2 battery = corner - vec2(0.075, 0.05);
	marks += box(place, battery, vec2(0.032, 0.015)) - box(place, battery, vec2(0.029, 0.012));
	marks += box(place, battery + vec2(0.036, 0.0), vec2(0.003, 0.006));
	for (int i = 0; i < 3; i++) marks += box(place, battery + vec2(float(i) * 0.018 - 0.018, 0.0), vec2(0.0065, 0.0085));

	float scan = 0.97 + 0.03 * sin(uv.y * 300.0 * 6.2832);
	vec3 view = mix(color.rgb, color.rgb * vec3(0.96, 1.0, 1.03) * scan, uIntensity);
	view = mix(view, vec3(0.97), clamp(frame + cross * 0.7 + marks, 0.0, 1.0) * 0.92 * uIntensity);
	view = mix(view, vec3(0.95, 0.12, 0.1), lamp * uIntensity);
	return vec4(view * max(color.a, step(0.001, color.a)), color.a);
}
