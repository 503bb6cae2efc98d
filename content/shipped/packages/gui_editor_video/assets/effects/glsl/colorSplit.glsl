// Red and blue swing apart.
vec4 effect(vec2 uv) {
	float reach = (0.011 + 0.007 * sin(uTime * 3.1)) * uIntensity;
	vec2 way = backFrom(turned(vec2(reach, 0.0), uTime * 0.9)) - 0.5;
	vec4 color = getVideoColor(uv);
	return vec4(getVideoColor(mirrored(uv + way)).r, color.g, getVideoColor(mirrored(uv - way)).b, color.a);
}
