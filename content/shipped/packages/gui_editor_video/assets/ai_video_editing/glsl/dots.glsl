// Painted in dots of pure colour that the eye mixes.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec3 ground = paintAt(uv);
	vec3 drawn = mix(vec3(0.93, 0.88, 0.78), ground, 0.55);
	for (int layer = 0; layer < 3; layer++) {
		float count = 74.0 + 12.0 * float(layer);
		vec2 at = turned(place, 0.5 + 1.1 * float(layer)) * count;
		vec2 cell = floor(at);
		vec4 chance = chancesAt(cell + 57.0 * float(layer));
		vec2 middle = cell + 0.5 + 0.34 * (chance.xy - 0.5);
		vec3 dab = paintAt(backFrom(turned(middle / count, -0.5 - 1.1 * float(layer))));
		float light = lumaOf(dab);
		dab = mix(vec3(light), dab, 1.8) * (0.82 + 0.4 * chance.z);
		dab += 0.2 * (vec3(chance.w, 0.5, 1.0 - chance.w) - 0.5);
		float far = length(at - middle);
		drawn = mix(drawn, clamp(dab, 0.0, 1.0), smoothstep(0.42, 0.34, far));
	}
	return styled(uv, clamp(drawn, 0.0, 1.0));
}
