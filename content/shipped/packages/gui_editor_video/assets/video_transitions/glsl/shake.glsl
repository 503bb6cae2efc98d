// A jolt goes through the camera, and the next clip is there.
vec4 transition(vec2 uv) {
	float near = 1.0 - abs(progress * 2.0 - 1.0);
	near *= near;
	vec2 jolt = near * 0.075 * vec2(sin(progress * 61.0), sin(progress * 47.0 + 1.0));
	float turn = near * 0.06 * sin(progress * 38.0);
	vec2 at = backFrom(turned(roundFrom(uv) / (1.0 + 0.35 * near), turn)) + jolt;
	vec2 way = jolt * 0.55 + vec2(0.012 * near, 0.0);
	vec4 sum = vec4(0.0);
	vec3 weight = vec3(0.0);
	for (int i = 0; i < 6; i++) {
		float part = (float(i) + 0.5) / 6.0 - 0.5;
		vec2 there = mirrored(at + way * part);
		vec4 color = progress < 0.5 ? getFromColor(there) : getToColor(there);
		// The colours arrive one after the other.
		vec3 taken = vec3(max(0.0, 1.0 - abs(part + 0.33) * 3.0), max(0.0, 1.0 - abs(part) * 3.0), max(0.0, 1.0 - abs(part - 0.33) * 3.0));
		sum += vec4(color.rgb * taken, color.a / 6.0);
		weight += taken;
	}
	return vec4(sum.rgb / weight * (1.0 + 0.25 * near), sum.a);
}
