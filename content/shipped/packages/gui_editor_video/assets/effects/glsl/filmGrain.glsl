// The fine grain of film, strongest in the middle tones.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 jump = chancesAt(vec2(floor(uTime * 24.0), 3.0)) * 211.0;
	vec2 at = roundFrom(uv) * 560.0 + jump;
	vec3 grain = vec3(hillsAt(at), hillsAt(at + 57.0), hillsAt(at + 113.0)) - 0.5;
	grain = mix(vec3(grain.g), grain, 0.35);
	float middle = 1.0 - 0.75 * pow(abs(2.0 * lumaOf(color.rgb) - 0.9), 2.0);
	return vec4(color.rgb + grain * 0.34 * middle * uIntensity * color.a, color.a);
}
