// Drops in and bounces.
vec4 animate(vec2 uv) {
	float left = 1.0 - time;
	float height = abs(cos(time * 3.1416 * 2.5)) * left * left * uShare;
	return getMovedColor(uv - vec2(0.0, height)) * arrival();
}
