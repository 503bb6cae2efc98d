// A flash of light hides the cut.
vec4 transition(vec2 uv) {
	float light = progress < 0.4 ? pow(progress / 0.4, 3.0) : pow(1.0 - (progress - 0.4) / 0.6, 2.0);
	vec2 at = (uv - 0.5) * (1.0 - 0.06 * light) + 0.5;
	vec4 color = progress < 0.4 ? getFromColor(at) : getToColor(at);
	vec3 lit = color.rgb * (1.0 + 2.5 * light);
	return vec4(mix(min(lit, 1.0), vec3(1.0), light), mix(color.a, 1.0, light));
}
