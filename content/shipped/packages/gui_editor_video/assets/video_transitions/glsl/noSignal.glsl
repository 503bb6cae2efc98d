// The signal is lost in snow, and the next channel comes in.
vec4 transition(vec2 uv) {
	float lost = smoothstep(0.0, 0.38, progress) * smoothstep(1.0, 0.55, progress);
	float frame = floor(progress * 22.0);
	float row = floor(uv.y * 180.0);
	float shift = (hillsAt(vec2(row * 0.13, frame)) - 0.5) * 0.16 * lost + step(0.93, chanceAt(vec2(row, frame))) * 0.08 * lost;
	vec2 at = mirrored(uv + vec2(shift, 0.0));
	vec4 color = progress < 0.46 ? getFromColor(at) : getToColor(at);
	float snow = chanceAt(roundFrom(uv) * 260.0 + frame * 37.0 + 900.0);
	float roll = 0.8 + 0.4 * sin(uv.y * 7.0 + progress * 30.0);
	float grey = snow * snow * roll;
	float part = smoothstep(0.15, 0.95, lost * (0.75 + 0.5 * hillsAt(vec2(uv.y * 5.0, frame))));
	return vec4(mix(mix(color.rgb, vec3(lumaOf(color.rgb)), lost), vec3(grey), part), max(color.a, part));
}
