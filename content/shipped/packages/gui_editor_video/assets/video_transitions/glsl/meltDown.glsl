// The last clip melts and runs down, here faster and there slower.
vec4 transition(vec2 uv) {
	float x = roundFrom(uv).x;
	float run = hillsAt(vec2(x * 7.0 + 40.0, 3.0)) * 0.6 + hillsAt(vec2(x * 23.0 + 90.0, 8.0)) * 0.4;
	float start = 0.42 * run;
	float fall = max(0.0, progress - start) / (1.0 - start);
	fall = fall * fall * 1.12;
	float y = uv.y + fall;
	float drip = 1.0 - y;
	vec4 color = getFromColor(vec2(uv.x, uv.y + fall * (0.55 + 0.45 * uv.y)));
	float edge = smoothstep(0.0, 0.006, drip);
	color.rgb *= 1.0 + 0.35 * exp(-60.0 * max(drip, 0.0)) * smoothstep(0.0, 0.1, fall);
	vec4 next = getToColor(uv);
	next.rgb *= 1.0 - 0.4 * exp(22.0 * min(drip, 0.0)) * smoothstep(1.0, 0.8, progress);
	return progress <= 0.0 ? getFromColor(uv) : mix(next, color, edge);
}
