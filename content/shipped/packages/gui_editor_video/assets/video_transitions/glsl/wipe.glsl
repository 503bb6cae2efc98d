// An edge runs over the picture.
uniform float uSoftness;

vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	float edge = way * (1.0 + uSoftness);
	return mix(getToColor(uv), getFromColor(uv), smoothstep(edge - uSoftness, edge, uv.x));
}
