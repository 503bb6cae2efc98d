// The film stops in the projector and burns through.
vec4 transition(vec2 uv) {
	vec2 place = roundFrom(uv);
	float heat = hillsAt(place * 3.0 + 30.0) * 0.6 + hillsAt(place * 8.0 + vec2(60.0, 40.0 - progress * 2.0)) * 0.3;
	heat += 0.35 * (1.0 - length(place - vec2(0.12, 0.08)));
	float front = heat - 1.35 + progress * 1.75;
	float burnt = smoothstep(0.0, 0.05, front);
	float near = smoothstep(-0.42, 0.0, front);
	vec4 last = getFromColor(uv + (place * 0.05) * near);
	vec3 film = last.rgb * (1.0 - 0.55 * near) + vec3(0.55, 0.16, 0.02) * near * near;
	film = mix(film, vec3(0.09, 0.03, 0.01), smoothstep(-0.09, -0.01, front));
	float glow = exp(-900.0 * front * front);
	vec4 next = getToColor(uv);
	vec3 light = next.rgb + (1.0 - next.rgb) * vec3(1.0, 0.82, 0.5) * exp(-5.0 * max(front, 0.0)) * smoothstep(1.0, 0.75, progress);
	vec3 seen = mix(film, light, burnt) + vec3(1.0, 0.5, 0.12) * glow;
	float start = smoothstep(0.0, 0.12, progress);
	return vec4(mix(last.rgb, min(seen, 1.0), start), mix(last.a, next.a, burnt));
}
