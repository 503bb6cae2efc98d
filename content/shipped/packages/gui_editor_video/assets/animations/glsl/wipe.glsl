// Uncovered by a soft edge from left to right.
vec4 animate(vec2 uv) {
	float x = (uv.x - 0.5) / uShare + 0.5;
	float edge = time * 1.25;
	return getVideoColor(uv) * smoothstep(edge, edge - 0.25, x);
}
