// A model railway's world: small, bright, and sharp only in the middle, and up to where faces are.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	float far = outOfFocus(uv);
	vec2 wide = 0.0045 * far * vec2(shortSide) / vec2(uResX, uResY);
	vec3 sum = color.rgb;
	for (int i = 0; i < 8; i++) {
		float angle = 2.39996 * float(i);
		sum += getVideoColor(uv + wide * (0.6 + 0.14 * float(i)) * vec2(cos(angle), sin(angle))).rgb;
	}
	vec3 seen = mix(sum / 9.0, getSoftColor(uv).rgb, 0.62 * far * far);
	float light = lumaOf(seen);
	seen = clamp(mix(vec3(light), seen, 1.4), 0.0, 1.0);
	seen = mix(seen, seen * seen * (3.0 - 2.0 * seen), 0.45) + 0.015;
	return vec4(mix(color.rgb, clamp(seen, 0.0, 1.0) * color.a, uIntensity), color.a);
}
