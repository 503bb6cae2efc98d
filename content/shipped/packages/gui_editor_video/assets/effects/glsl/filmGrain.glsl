// The fine grain of film, strongest in the middle tones.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 jump = chancesAt(vec2(floor(uTime * 24.0), 3.0)).xy * 211.0;
	vec2 at = roundFrom(uv) * 500.0 + jump;
	vec3 grain = 0.6 * chancesAt(at).rgb + 0.4 * chancesAt(at + 0.5).rgb - 0.5;
	grain = mix(vec3(grain.g), grain, 0.35);
	float middle = 1.0 - 0.75 * pow(abs(2.0 * lumaOf(color.rgb) - 0.9), 2.0);
	return vec4(color.rgb + grain * 0.3 * middle * uIntensity * color.a, color.a);
}
