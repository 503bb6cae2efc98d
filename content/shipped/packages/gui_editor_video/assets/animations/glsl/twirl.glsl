// Unwinds from a whirl.
vec4 animate(vec2 uv) {
	float left = pow(1.0 - time, 2.0);
	vec2 place = roundFrom(uv);
	float inner = smoothstep(0.75 * uShare + 0.1, 0.0, length(place));
	vec2 at = turned(place, left * 7.0 * inner) / (1.0 - 0.35 * left);
	return getMovedColor(backFrom(at)) * smoothstep(0.0, 0.35, time);
}
