// The low sun shines into the picture from one side.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec3 soft = getSoftColor(uv).rgb;
	vec2 side = vec2(uResX, uResY) / shortSide * 0.5;
	float away = length(roundFrom(uv) - side * vec2(0.95, 0.7));
	vec3 light = vec3(1.0, 0.66, 0.28) * exp(-1.9 * away) * 0.85 + vec3(1.0, 0.85, 0.6) * exp(-6.0 * away) * 0.5;
	light += soft * soft * vec3(0.3, 0.2, 0.08);
	vec3 warm = color.rgb * vec3(1.04, 0.95, 0.78);
	warm = color.a - (color.a - min(warm, color.a)) * (1.0 - min(light, 1.0));
	return vec4(mix(color.rgb, warm, uIntensity), color.a);
}
