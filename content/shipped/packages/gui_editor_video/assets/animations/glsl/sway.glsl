// Swings from side to side like a lamp.
vec4 animate(vec2 uv) {
	float angle = 0.16 * sin(uSeconds * 4.2) * smoothstep(0.0, 0.5, 1.0 - time);
	vec2 hook = vec2(0.0, 0.5 * uShare * uResY / shortSide);
	return getHeldColor(backFrom(turned(roundFrom(uv) - hook, angle) + hook));
}
