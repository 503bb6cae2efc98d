// Coloured light sweeps over the floor to a beat.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 side = vec2(uResX, uResY) / shortSide * 0.5;
	vec3 light = vec3(0.0);
	for (int i = 0; i < 4; i++) {
		float lamp = float(i);
		vec2 from = place - vec2(side.x * (lamp - 1.5) * 0.75, side.y + 0.25);
		float angle = atan(from.x, -from.y);
		float off = (angle - 0.6 * sin(uTime * (0.9 + 0.2 * lamp) + lamp * 1.9)) / 0.17;
		float beam = exp(-off * off) * exp(-0.7 * length(from)) * 1.5;
		float turn = lamp * 1.57 + uTime * 0.5;
		light += (0.5 + 0.5 * cos(vec3(0.0, 2.1, 4.2) + turn)) * beam;
	}
	vec3 wash = 0.5 + 0.5 * cos(vec3(0.4, 2.6, 4.4) + uTime * 0.8 + place.x * 1.6);
	float beat = 0.85 + 0.15 * exp(-5.0 * fract(uTime * 2.0));
	vec3 party = color.rgb * mix(vec3(0.72), 0.45 + 0.6 * wash, 0.6) + color.rgb * light * 0.9;
	party = color.a - (color.a - min(party, color.a)) * (1.0 - min(light * 0.42 * beat, 1.0));
	return vec4(mix(color.rgb, party, uIntensity), color.a);
}
