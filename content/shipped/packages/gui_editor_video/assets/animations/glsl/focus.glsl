// Comes into focus.
vec4 animate(vec2 uv) {
	float left = 1.0 - time;
	vec2 at = (uv - 0.5) / (1.0 + 0.1 * left * left) + 0.5;
	vec4 soft = getSoftColor(at);
	vec4 color = mix(getVideoColor(at), soft, smoothstep(0.0, 0.45, left));
	return color * smoothstep(0.0, 0.4, time);
}
