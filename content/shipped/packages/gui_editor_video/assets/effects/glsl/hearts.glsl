// Hearts rise like balloons, near and far.
float heartAt(vec2 p) {
	p.x = abs(p.x);
	p.y += 0.55;
	if (p.x + p.y > 1.0) return length(p - vec2(0.25, 0.75)) - 0.35355;
	vec2 tip = p - vec2(0.0, 1.0);
	vec2 side = p - 0.5 * max(p.x + p.y, 0.0);
	return sqrt(min(dot(tip, tip), dot(side, side))) * sign(p.x - p.y);
}

vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 seen = color.rgb;
	for (int i = 0; i < 4; i++) {
		float layer = 3.0 - float(i);
		float scale = 2.1 + layer * 1.15;
		vec2 at = place * scale + vec2(layer * 0.37, -uTime * (0.55 + 0.1 * layer)) + layer * 29.0;
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		if (dice.z < 0.62) continue;
		float size = 0.15 + 0.14 * dice.x;
		vec2 from = at - cell - 0.5 - (dice.xy - 0.5) * 0.3 - vec2(0.06 * sin(uTime * 1.7 + dice.y * 20.0), 0.0);
		from = turned(from, 0.35 * sin(uTime * 1.3 + dice.w * 20.0)) / size;
		if (dot(from, from) > 1.4) continue;
		float soft = 0.03 + 0.1 * step(layer, 0.5);
		float inside = heartAt(from);
		float heart = smoothstep(soft, -soft, inside);
		vec3 hue = mix(vec3(1.0, 0.2, 0.36), vec3(1.0, 0.52, 0.68), dice.w);
		hue += 0.22 * smoothstep(0.35, 0.0, length(from - vec2(-0.24, 0.26))) + 0.12 * from.y;
		seen = mix(seen, clamp(hue, 0.0, 1.0) * color.a, heart * (layer < 1.0 ? 0.72 : 0.92));
	}
	return vec4(mix(color.rgb, seen, uIntensity), color.a);
}
