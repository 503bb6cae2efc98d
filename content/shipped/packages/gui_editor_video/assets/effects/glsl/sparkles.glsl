// Stars flash up where the picture is light.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float light = 0.0;
	for (int i = 0; i < 3; i++) {
		float layer = float(i);
		float scale = 3.2 + layer * 1.9;
		vec2 at = turned(place, layer * 0.4) * scale + layer * 31.0;
		vec2 cell = floor(at);
		float rhythm = uTime * (0.8 + 0.5 * chanceAt(cell)) + chanceAt(cell + 3.0) * 9.0;
		vec2 dice = chancesAt(cell + floor(rhythm) * 17.0);
		vec2 middle = 0.32 + 0.36 * dice;
		vec2 there = backFrom(turned((cell + middle - layer * 31.0) / scale, -layer * 0.4));
		float bright = smoothstep(0.25, 0.7, lumaOf(getSoftColor(there).rgb));
		float flash = pow(sin(fract(rhythm) * 3.1416), 3.0) * (0.3 + 0.8 * bright);
		vec2 from = abs(turned(fract(at) - middle, -layer * 0.4));
		float reach = 0.3 * flash + 0.001;
		float rays = smoothstep(0.018, 0.0, from.x * (1.0 + 2.0 * from.y / reach)) * smoothstep(reach, 0.0, from.y);
		rays += smoothstep(0.018, 0.0, from.y * (1.0 + 2.0 * from.x / reach)) * smoothstep(reach, 0.0, from.x);
		float core = 0.0012 / (dot(from, from) + 0.0012) * smoothstep(0.3, 0.0, length(from));
		light += (rays + core) * flash * 1.5;
	}
	vec3 shine = min(vec3(1.0, 0.96, 0.88) * light * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - shine), color.a);
}
