// Watercolour: washes that run out on wet paper and dry darker at their edges.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec2 wet = vec2(grainAt(place * 26.0), grainAt(place * 26.0 + 71.0)) - 0.5;
	float tooth = grainAt(place * 300.0);
	vec2 at = uv + 0.012 * wet + 0.0016 * (tooth - 0.5);
	vec3 seen = paintAt(at);
	vec2 far = 0.006 * vec2(shortSide) / vec2(uResX, uResY);
	vec3 around = 0.25 * (paintAt(at + far) + paintAt(at - far)
		+ paintAt(at + vec2(far.x, -far.y)) + paintAt(at + vec2(-far.x, far.y)));
	float rim = clamp(3.0 * (lumaOf(around) - lumaOf(seen)), 0.0, 0.5);
	float light = lumaOf(seen);
	float level = light * 5.0;
	float wash = (floor(level) + smoothstep(0.3, 0.7, fract(level))) / 5.0;
	vec3 hue = clamp(mix(vec3(1.0), (seen + 0.08) / (light + 0.08), 1.6), 0.0, 2.0);
	vec3 pigment = clamp(hue * mix(0.34, 1.08, pow(mix(light, wash, 0.7), 0.75)), 0.0, 1.0);
	float pool = grainAt(place * 6.0);
	float thin = 0.25 + 0.2 * pool + 0.15 * tooth;
	vec3 paper = vec3(0.985, 0.975, 0.95) - 0.035 * tooth;
	vec3 drawn = paper * mix(pigment, vec3(1.0), thin * smoothstep(0.1, 0.9, light));
	drawn *= 1.0 - rim * vec3(0.8, 0.75, 0.6);
	drawn = mix(drawn, drawn * vec3(0.3, 0.28, 0.3), 0.45 * inkAt(uv, 0.4));
	return styled(uv, clamp(drawn, 0.0, 1.0));
}
