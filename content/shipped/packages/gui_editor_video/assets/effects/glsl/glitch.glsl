// Bands of the picture jump sideways and their colours part, in bursts.
vec4 effect(vec2 uv) {
	float beat = floor(uTime * 12.0);
	float burst = step(0.4, chanceAt(vec2(floor(uTime * 2.5), 3.0)));
	float band = floor(uv.y * (7.0 + 18.0 * chanceAt(vec2(beat, 1.0))));
	float jump = (chanceAt(vec2(band, beat)) - 0.5) * step(0.58, chanceAt(vec2(beat, band + 9.0)));
	float shift = jump * 0.2 * burst * uIntensity;
	float parting = (0.004 + 0.016 * burst) * uIntensity;
	vec2 at = mirrored(vec2(uv.x + shift, uv.y));
	vec4 color = getVideoColor(at);
	color.r = getVideoColor(mirrored(at + vec2(parting, 0.0))).r;
	color.b = getVideoColor(mirrored(at - vec2(parting, 0.0))).b;
	vec2 block = floor(uv * vec2(9.0, 26.0));
	float broken = step(0.965, chanceAt(block + beat * 3.0)) * burst * uIntensity;
	color.rgb = mix(color.rgb, vec3(color.b, color.r, color.g) * 1.3, broken);
	return color;
}
