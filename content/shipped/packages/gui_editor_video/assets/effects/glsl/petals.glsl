// Blossom drifts down, turning as it falls.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec3 seen = color.rgb;
	for (int i = 0; i < 4; i++) {
		float layer = 3.0 - float(i);
		float scale = 2.3 + layer * 1.3;
		vec2 at = place * scale + vec2(uTime * 0.3 + 0.2 * sin(uTime * 0.8 + layer), uTime * (0.5 + 0.08 * layer)) + layer * 37.0;
		vec2 cell = floor(at);
		vec4 dice = chancesAt(cell);
		vec2 from = at - cell - 0.5 - (dice.xy - 0.5) * 0.42;
		if (dice.z < 0.5 || dot(from, from) > 0.04) continue;
		float turn = uTime * (0.8 + dice.x) + dice.y * 6.2832;
		from = turned(from, turn);
		from.y /= 0.35 + 0.6 * abs(cos(turn * 1.3 + dice.x * 9.0));
		float size = 0.105 + 0.05 * dice.y;
		float notch = 0.03 * smoothstep(0.04, 0.0, abs(from.y)) * step(0.0, from.x);
		float petal = length(from * vec2(1.0, 1.7 - from.x / size * 0.5)) + notch;
		float soft = layer > 0.5 ? 0.012 : 0.045;
		float shape = smoothstep(size + soft, size - soft, petal);
		vec3 hue = mix(vec3(1.0, 0.72, 0.8), vec3(1.0, 0.9, 0.93), dice.w) * (0.86 + 0.14 * petal / size);
		seen = mix(seen, hue * color.a, shape * 0.94);
	}
	return vec4(mix(color.rgb, seen, uIntensity), color.a);
}
