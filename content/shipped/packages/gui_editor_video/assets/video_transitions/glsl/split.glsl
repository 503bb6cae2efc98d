// The last clip parts in the middle, and the next one comes forward.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress) * 0.5;
	float side = uv.y < 0.5 ? 1.0 : -1.0;
	float y = uv.y + side * way;
	if ((0.5 - y) * side > 0.0) return getFromColor(vec2(uv.x, y));
	float near = 1.0 - 2.0 * way;
	vec4 color = getToColor((uv - 0.5) * (1.0 - 0.18 * near) + 0.5);
	float shadow = exp(-14.0 * max(0.0, way - abs(uv.y - 0.5))) * 0.5 * smoothstep(0.0, 0.15, near);
	return vec4(color.rgb * (1.0 - shadow - 0.3 * near * near), color.a);
}
