// A worn video tape: colours that bleed, lines that wobble and a tear rolling through.
vec4 effect(vec2 uv) {
	float row = floor(uv.y * 240.0);
	float frame = floor(uTime * 25.0);
	float roll = fract(uv.y + uTime * 0.17);
	float tear = smoothstep(0.07, 0.0, roll);
	float foot = smoothstep(0.035, 0.0, uv.y);
	float wobble = sin(row * 0.12 + uTime * 7.0) * 0.0012 + (chanceAt(vec2(row, frame)) - 0.5) * 0.002;
	wobble += tear * 0.035 * (0.5 * sin(row * 0.9 + frame * 2.1) + 0.2) + foot * 0.08 * (0.5 + 0.5 * sin(row + frame));
	vec2 at = vec2(uv.x + wobble * uIntensity, uv.y);

	vec4 color = getVideoColor(at);
	vec3 bleed = vec3(0.0);
	for (int i = 0; i < 3; i++) bleed += getVideoColor(at - vec2(0.006 * float(i) - 0.001, 0.0)).rgb;
	bleed /= 3.0;
	float sharp = lumaOf(getVideoColor(at + vec2(0.0018, 0.0)).rgb);
	float luma = lumaOf(color.rgb);
	luma += (luma - sharp) * 0.8;
	vec3 tape = luma + (bleed - lumaOf(bleed)) * 1.35;
	tape = tape * 0.9 + vec3(0.045, 0.03, 0.06);
	tape *= 0.95 + 0.05 * sin(uv.y * 240.0 * 6.2832);
	tape += 0.09 * (chanceAt(vec2(uv.x * 320.0, row) + frame * 13.0) - 0.5);
	float snow = step(0.72, chanceAt(vec2(uv.x * 90.0 + frame * 7.0, row)));
	tape += snow * (tear * 0.45 + foot * 0.5);
	return vec4(mix(color.rgb, clamp(tape, 0.0, 1.0) * color.a, uIntensity), color.a);
}
