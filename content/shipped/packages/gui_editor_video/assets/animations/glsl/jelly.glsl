// Wobbles like jelly.
vec4 animate(vec2 uv) {
	float strength = smoothstep(0.0, 0.5, 1.0 - time);
	float wobble = 0.09 * sin(uSeconds * 13.0) * strength;
	vec2 from = (uv - 0.5) / vec2(1.0 + wobble, 1.0 - wobble);
	from.x += 0.03 * sin(from.y * 7.0 + uSeconds * 11.0) * strength * uShare;
	return getHeldColor(from + 0.5);
}
