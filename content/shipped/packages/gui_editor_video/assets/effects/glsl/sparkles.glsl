// Stars flash up where the picture is light.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float light = 0.0;
	for (int i = 0; i < 3; i++) {
		float layer = float(i);
		float scale = 3.2 + layer * 1.9;
		vec2 at = place * scale + layer * 31.37;
		vec2 cell = floor(at);
		float own = chanceAt(cell);
		float rhythm = uTime * (0.8 + 0.5 * own) + own * 99.0;
		float flash = sin(fract(rhythm) * 3.1416);
		vec2 middle = 0.32 + 0.36 * chancesAt(cell + floor(rhythm) * 17.0).xy;
		vec2 from = abs(at - cell - middle);
		if (max(from.x, from.y) > 0.32 * flash) continue;
		vec2 there = backFrom((cell + middle - layer * 31.37) / scale);
		float bright = smoothstep(0.25, 0.7, lumaOf(getSoftColor(there).rgb));
		flash *= flash * flash * (0.3 + 0.8 * bright);
		float reach = 0.3 * flash + 0.001;
		vec2 rays = smoothstep(vec2(0.018), vec2(0.0), from * (1.0 + 2.0 * from.yx / reach)) * smoothstep(vec2(reach), vec2(0.0), from.yx);
		float away = dot(from, from);
		float core = 0.0012 / (away + 0.0012) * smoothstep(0.09, 0.0, away);
		light += (rays.x + rays.y + core) * flash * 1.5;
	}
	vec3 shine = min(vec3(1.0, 0.96, 0.88) * light * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - shine), color.a);
}
