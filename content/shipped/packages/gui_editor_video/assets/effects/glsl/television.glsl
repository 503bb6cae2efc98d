// A tube television: a bulging pane, glowing dots and dark lines.
vec4 effect(vec2 uv) {
	vec2 from = uv - 0.5;
	vec2 at = 0.5 + from * (1.0 + 0.22 * uIntensity * dot(from, from)) * (1.0 - 0.03 * uIntensity);
	vec4 color = getVideoColor(at);
	vec3 soft = getSoftColor(at).rgb;
	// Lines finer than this would flicker against the pixels.
	float lines = min(120.0, shortSide / 4.0);
	vec2 place = roundFrom(at) * lines;
	float line = 0.5 + 0.5 * cos(place.y * 6.2832);
	vec3 dots = 0.84 + 0.16 * cos(6.2832 * (place.x * 0.5 - vec3(0.0, 0.333, 0.667)));
	float beam = 1.0 + 0.05 * sin(at.y * 5.0 - uTime * 6.0);
	vec3 tube = (color.rgb * 1.12 + soft * 0.24) * dots * (0.7 + 0.4 * line) * beam;
	tube *= 1.0 - 0.9 * smoothstep(0.4, 0.78, length(from));
	return vec4(mix(color.rgb, tube, uIntensity), color.a) * mix(1.0, isInside(at), uIntensity);
}
