// Large pixels, in the few colours of an old game.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 cells = floor(vec2(uResX, uResY) / shortSide * mix(260.0, 84.0, uIntensity));
	vec2 at = (floor(uv * cells) + 0.5) / cells;
	vec4 block = mix(getVideoColor(at), getSoftColor(at), 0.12);
	vec2 cell = mod(floor(uv * cells), 2.0);
	float order = (cell.x * 2.0 + cell.y * 3.0 - cell.x * cell.y * 4.0) / 4.0 - 0.375;
	vec3 few = floor(block.rgb * 6.0 + 0.5 + order * 0.8) / 6.0;
	return vec4(mix(color.rgb, few, min(uIntensity * 4.0, 1.0)), block.a);
}
