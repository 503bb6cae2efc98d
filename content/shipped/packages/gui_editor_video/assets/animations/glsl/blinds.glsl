// Slats turn until they close to a picture.
vec4 animate(vec2 uv) {
	float along = ((uv.y - 0.5) / uShare + 0.5) * 9.0;
	float open = clamp(time * 1.7 - 0.7 * (1.0 - clamp(along / 9.0, 0.0, 1.0)), 0.0, 1.0);
	open = open * open * (3.0 - 2.0 * open);
	float away = abs(fract(along) - 0.5) * 2.0;
	float slat = open >= 1.0 ? 1.0 : smoothstep(open, open - 0.08, away) * step(0.001, open);
	return getVideoColor(uv) * slat;
}
