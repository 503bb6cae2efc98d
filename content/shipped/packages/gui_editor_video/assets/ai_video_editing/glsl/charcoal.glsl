// Charcoal and white chalk on toned paper, rubbed with a finger.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float tooth = 0.6 * grainAt(place * 330.0) + 0.4 * grainAt(place * vec2(140.0, 190.0));
	float tone = smoothstep(0.04, 0.86, lumaOf(paintAt(uv + 0.004 * (tooth - 0.5))));
	float hair = bristleAt(uv) - 0.5;
	float grain = 0.5 * (tooth - 0.5) + 0.35 * hair;
	float coal = smoothstep(0.62, 0.05, tone + grain) * 0.96;
	float chalk = smoothstep(0.6, 0.95, tone - 0.8 * grain);
	float ink = inkAt(uv + 0.002 * (tooth - 0.5), 0.6) * (0.5 + 0.7 * tooth);
	vec3 drawn = vec3(0.8, 0.73, 0.62) - 0.07 * tooth;
	drawn = mix(drawn, vec3(1.0, 0.985, 0.95), chalk);
	drawn = mix(drawn, vec3(0.08, 0.075, 0.075), coal);
	drawn = mix(drawn, vec3(0.05), clamp(0.95 * ink, 0.0, 1.0));
	return styled(uv, drawn);
}
