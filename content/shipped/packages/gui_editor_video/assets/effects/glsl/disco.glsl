// Coloured beams sweep over a darkened floor.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 side = vec2(uResX, uResY) / shortSide * 0.5;
	float luma = lumaOf(color.rgb);
	vec3 light = vec3(0.0);
	for (int i = 0; i < 4; i++) {
		float lamp = float(i);
		vec2 from = place - vec2(side.x * (lamp - 1.5) * 0.6, side.y + 0.12);
		float angle = atan(from.x, -from.y);
		float aim = 0.75 * sin(uTime * (1.1 + 0.23 * lamp) + lamp * 1.9);
		float beam = smoothstep(0.17, 0.0, abs(angle - aim));
		vec3 hue = 0.5 + 0.5 * cos(vec3(0.0, 2.1, 4.2) + lamp * 1.6 + floor(uTime * 2.0) * 1.1);
		light += hue * beam * beam * (0.7 + 0.3 * sin(uTime * 12.6 + lamp)) ;
	}
	vec3 party = color.rgb * (0.62 + light * 1.3) + light * 0.26 * color.a;
	return vec4(mix(color.rgb, party, uIntensity), color.a);
}
