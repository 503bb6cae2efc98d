// One half of the picture looks into a mirror.
vec4 effect(vec2 uv) {
	float side = min(uv.x, 1.0 - uv.x);
	vec4 color = getVideoColor(uv);
	return mix(color, getVideoColor(vec2(side, uv.y)), uIntensity);
}
