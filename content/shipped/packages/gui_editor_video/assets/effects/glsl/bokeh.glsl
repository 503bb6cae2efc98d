// Distant lights out of focus drift by.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 light = vec3(0.0);
	for (int i = 0; i < 4; i++) {
		float layer = float(i);
		vec2 at = turned(place, layer * 0.7 + 0.3) * (2.1 + layer * 0.75) + vec2(uTime * 0.05, uTime * 0.035) * (1.0 + layer * 0.4) + layer * 19.0;
		vec2 cell = floor(at);
		vec2 dice = chancesAt(cell);
		float size = 0.14 + 0.2 * dice.x;
		vec2 middle = size + (1.0 - 2.0 * size) * chancesAt(cell + 71.0);
		float away = length(fract(at) - middle) / size;
		float disc = smoothstep(1.0, 0.93, away) * (0.5 + 0.5 * smoothstep(0.5, 0.95, away));
		float twinkle = 0.5 + 0.5 * sin(uTime * (0.6 + dice.y) + dice.x * 40.0);
		vec3 hue = mix(vec3(1.0, 0.62, 0.25), mix(vec3(1.0, 0.32, 0.5), vec3(0.4, 0.65, 1.0), step(0.6, dice.x)), step(0.45, dice.y));
		light += hue * disc * twinkle * step(0.35, chanceAt(cell + 7.0)) * 0.46;
	}
	light = min(light * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - light), color.a);
}
