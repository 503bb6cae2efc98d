// Old film: scratches, dust, an unsteady gate and a lamp that flickers.
vec4 effect(vec2 uv) {
	float frame = floor(uTime * 16.0);
	vec2 dice = chancesAt(vec2(frame, 2.0)).xy;
	vec4 color = getVideoColor(mirrored(uv + (dice - 0.5) * vec2(0.0015, 0.005) * uIntensity));
	vec2 place = roundFrom(uv);

	float lamp = 0.96 + 0.09 * dice.x;
	float corner = 1.0 - 0.75 * smoothstep(0.35, 1.0, length(uv - 0.5));
	float luma = lumaOf(color.rgb);
	vec3 film = mix(color.rgb, luma * vec3(1.1, 0.98, 0.78), 0.7);
	film = film * film * (3.0 - 2.0 * film) * 0.35 + film * 0.65;
	film = (film * lamp + 0.03) * corner;

	film += (chanceAt(place * 480.0 + dice * 91.0) - 0.5) * 0.12;
	for (int i = 0; i < 3; i++) {
		float line = floor(uTime * 5.0) + float(i) * 17.0;
		float x = chanceAt(vec2(line, 7.0)) + 0.002 * sin(uv.y * 9.0 + line);
		float shown = step(0.55, chanceAt(vec2(line, 9.0))) * (0.6 + 0.4 * sin(uv.y * 6.0 + line));
		film += 0.3 * shown * smoothstep(0.0022, 0.0, abs(uv.x - x));
	}
	vec2 speck = place * 5.0 + dice * 31.0;
	float size = 0.05 * chanceAt(floor(speck) + 5.0);
	float isSpeck = step(0.93, chanceAt(floor(speck) + frame));
	vec2 from = fract(speck) - 0.5;
	film -= 0.7 * isSpeck * smoothstep(size, size * 0.5, length(from + 0.03 * sin(from.yx * 40.0)));
	return vec4(mix(color.rgb, film * color.a, uIntensity), color.a);
}
