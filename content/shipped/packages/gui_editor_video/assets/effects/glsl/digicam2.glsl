// A small camera at a party: its flash is hard, and it prints the date into the corner.
#ifndef takenOn
#define takenOn ivec3(99, 12, 31)
#endif

float lineAt(vec2 at, vec2 from, vec2 to) {
	vec2 way = to - from;
	return length(at - from - way * clamp(dot(at - from, way) / dot(way, way), 0.0, 1.0));
}

/** How far a digit's bars are, which is 1 high and 0.5 wide. */
float digitAt(vec2 at, int digit) {
	int bars[10] = int[10](63, 6, 91, 79, 102, 109, 125, 7, 127, 111);
	vec2 corners[6] = vec2[6](vec2(0.0, 1.0), vec2(0.5, 1.0), vec2(0.5, 0.5), vec2(0.5, 0.0), vec2(0.0), vec2(0.0, 0.5));
	float near = 9.0;
	for (int i = 0; i < 7; i++) {
		if ((bars[digit] >> i & 1) == 0) continue;
		vec2 from = i == 6 ? corners[5] : corners[i];
		vec2 to = i == 6 ? corners[2] : corners[(i + 1) % 6];
		near = min(near, lineAt(at, mix(from, to, 0.13), mix(to, from, 0.13)));
	}
	return near;
}

/** The date's colour, and how much of it covers what is behind. */
vec4 dateAt(vec2 place) {
	vec2 corner = vec2(uResX, uResY) / shortSide * 0.5;
	vec2 at = (place - vec2(corner.x - 0.41, -corner.y + 0.085)) / 0.039;
	at.x -= at.y * 0.06;
	if (at.x < -2.0 || at.x > 9.0 || at.y < -1.5 || at.y > 2.5) return vec4(0.0);
	float near = lineAt(at, vec2(-0.45, 1.0), vec2(-0.5, 0.8));
	for (int i = 0; i < 6; i++) {
		int part = takenOn[i / 2];
		int digit = i % 2 == 0 ? part / 10 % 10 : part % 10;
		near = min(near, digitAt(at - vec2(float(i) * 0.9 + float(i / 2) * 0.85, 0.0), digit));
	}
	float bar = smoothstep(0.13, 0.05, near);
	vec3 hue = vec3(1.0, 0.4, 0.06) + vec3(0.0, 0.34, 0.2) * smoothstep(0.08, 0.0, near);
	return vec4(hue, max(smoothstep(0.13, 0.05, near), 0.4 * exp(-5.0 * near)));
}

vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 from = (place - eyePoint()) * vec2(1.0, 0.72);
	float flash = exp(-2.6 * dot(from, from));
	vec3 soft = getSoftColor(uv).rgb;
	// A small sensor: hard edges, few shades in the lights, blue in the shadows.
	vec3 sharp = color.rgb + 0.35 * (color.rgb - 0.5 * (getVideoColor(uv + vec2(1.5, 0.0) / vec2(uResX, uResY)).rgb + getVideoColor(uv - vec2(0.0, 1.5) / vec2(uResX, uResY)).rgb));
	vec3 lit = clamp(sharp, 0.0, 1.0) * mix(0.45, 1.12, flash);
	lit = 1.0 - exp(-1.35 * lit - 0.75 * lit * lit);
	lit = mix(lit, lit * lit * (3.0 - 2.0 * lit), 0.45);
	lit += 0.05 * flash * soft * soft;
	lit = lit * vec3(0.985, 1.0, 1.01) + vec3(0.0, 0.012, 0.035) * (1.0 - lit);
	float noise = chanceAt(uv * vec2(uResX, uResY) + floor(uTime * 15.0) * 17.0) - 0.5;
	lit += noise * 0.07 * (1.0 - lumaOf(lit));
	vec4 date = dateAt(place);
	lit = mix(clamp(lit, 0.0, 1.0), date.rgb, date.a);
	return vec4(mix(color.rgb, lit * color.a, uIntensity), color.a);
}
