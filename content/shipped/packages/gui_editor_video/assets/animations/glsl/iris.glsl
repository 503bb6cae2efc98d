// Opens like the iris of a camera.
vec4 animate(vec2 uv) {
	float most = length(vec2(uResX, uResY)) / shortSide * 0.5 * uShare;
	float open = most * 1.02 * (1.0 - pow(1.0 - time, 2.0));
	return getVideoColor(uv) * smoothstep(open, open - 0.012, length(roundFrom(uv)));
}
