// Goes out of focus, and comes back as the next clip.
vec4 transition(vec2 uv) {
	float reach = 0.05 * sin(progress * 3.1416);
	float part = smoothstep(0.42, 0.58, progress);
	vec2 size = shortSide / vec2(uResX, uResY);
	vec2 way = turned(vec2(reach, 0.0), unevenAt(uv) * 6.2832);
	vec4 from = vec4(0.0);
	vec4 to = vec4(0.0);
	for (int i = 0; i < 28; i++) {
		vec2 at = mirrored(uv + way * size * sqrt((float(i) + 0.5) / 28.0));
		if (part < 1.0) from += getFromColor(at);
		if (part > 0.0) to += getToColor(at);
		// On to the next place of a sunflower.
		way = vec2(-0.7374 * way.x - 0.6755 * way.y, 0.6755 * way.x - 0.7374 * way.y);
	}
	return mix(from, to, part) / 28.0;
}
