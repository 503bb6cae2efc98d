// A tube television: a bulging pane, glowing dots and dark lines.
vec4 effect(vec2 uv) {
	vec2 from = uv - 0.5;
	vec2 at = 0.5 + from * (1.0 + 0.22 * uIntensity * dot(from, from)) * (1.0 - 0.03 * uIntensity);
	vec4 color = getVideoColor(at);
	vec3 soft = getSoftColor(at).rgb;
	float inside = mix(1.0, isInside(at), uIntensity);
	float lines = 250.0;
	float line = 0.5 + 0.5 * cos(at.y * lines * 6.2832);
	float third = fract(roundFrom(at).x * lines * 0.66);
	vec3 dots = 0.72 + 0.5 * smoothstep(0.2, 0.0, abs(third - vec3(0.17, 0.5, 0.83)));
	float beam = 1.0 + 0.05 * sin(at.y * 5.0 - uTime * 6.0);
	vec3 tube = (color.rgb * 1.1 + soft * 0.22) * dots * (0.68 + 0.42 * line) * beam;
	tube *= 1.0 - 0.9 * smoothstep(0.4, 0.78, length(from));
	return vec4(mix(color.rgb, tube, uIntensity) * inside, color.a);
}
