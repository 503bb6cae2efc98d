// The next clip slides over the last one, which sinks into its shadow.
vec4 transition(vec2 uv) {
	float left = pow(1.0 - progress, 3.0);
	if (uv.x >= left) return getToColor(vec2(uv.x - left, uv.y));
	vec4 color = getFromColor((uv - 0.5) * (1.06 - 0.06 * left) + 0.5 + vec2(0.16 * (1.0 - left), 0.0) * 0.5);
	float shadow = exp(-9.0 * (left - uv.x)) * 0.55 + 0.35 * (1.0 - left);
	return vec4(color.rgb * (1.0 - shadow * smoothstep(1.0, 0.9, left)), color.a);
}
