// The picture repeats itself to both sides, fainter and in other colours each time.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec3 seen = color.rgb;
	for (int i = 1; i <= 3; i++) {
		float far = float(i);
		vec2 way = backFrom(vec2(0.085 * far, 0.0)) - 0.5;
		vec3 left = getVideoColor(mirrored(uv - way)).rgb;
		vec3 right = getVideoColor(mirrored(uv + way)).rgb;
		float part = 0.5 / far;
		seen = mix(seen, min(seen, mix(vec3(1.0), left, vec3(0.35, 0.9, 0.75))), part);
		seen = mix(seen, min(seen, mix(vec3(1.0), right, vec3(0.95, 0.5, 0.35))), part);
	}
	seen = mix(seen, color.rgb, 0.25) * 1.06;
	return vec4(mix(color.rgb, min(seen, 1.0) * color.a, uIntensity), color.a);
}
