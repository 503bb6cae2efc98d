// Over a colour.
uniform vec3 uColor;

vec4 transition(vec2 uv) {
	vec4 color = vec4(uColor, 1.0);
	return progress < 0.5
		? mix(getFromColor(uv), color, smoothstep(0.0, 0.48, progress))
		: mix(color, getToColor(uv), smoothstep(0.52, 1.0, progress));
}
