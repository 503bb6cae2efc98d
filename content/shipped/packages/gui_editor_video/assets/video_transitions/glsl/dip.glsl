// Over a colour.
uniform vec3 uColor;

vec4 transition(vec2 uv) {
	vec4 color = vec4(uColor, 1.0);
	return progress < 0.5
		? mix(getFromColor(uv), color, progress * 2.0)
		: mix(color, getToColor(uv), progress * 2.0 - 1.0);
}
