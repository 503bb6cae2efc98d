// Appears in a flash of light.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 1.6);
	vec4 color = getVideoColor((uv - 0.5) / (1.0 + 0.12 * left) + 0.5);
	vec4 soft = getSoftColor(uv);
	color.rgb = mix(color.rgb * (1.0 + 1.5 * left) + soft.rgb * left, vec3(color.a), left);
	return color * smoothstep(0.0, 0.08, time);
}
