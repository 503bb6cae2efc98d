// Large pixels, in the few colours of an old game.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 cells = floor(vec2(uResX, uResY) / shortSide * mix(260.0, 76.0, uIntensity));
	vec2 at = (floor(uv * cells) + 0.5) / cells;
	vec2 quarter = 0.25 / cells;
	vec4 block = 0.25 * (getVideoColor(at + quarter) + getVideoColor(at - quarter)
		+ getVideoColor(at + vec2(quarter.x, -quarter.y)) + getVideoColor(at + vec2(-quarter.x, quarter.y)));
	float luma = lumaOf(block.rgb);
	vec2 cell = mod(floor(uv * cells), 2.0);
	float order = (cell.x + cell.y == 1.0 ? 0.25 : -0.25) * 0.5;
	float few = floor(luma * 7.0 + 0.5 + order) / 7.0;
	vec3 game = few + (block.rgb - luma) * 1.4;
	return vec4(mix(color.rgb, game, min(uIntensity * 4.0, 1.0)), block.a);
}
