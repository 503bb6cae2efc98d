// A camera that sees warmth.
vec4 effect(vec2 uv) {
	vec3 seen = paintAt(uv);
	float skin = clamp(2.2 * (seen.r - max(seen.b, seen.g * 0.92)), 0.0, 0.4);
	float light = lumaOf(seen);
	// Nothing is warmer than what shines white.
	float warm = clamp(0.85 * smoothstep(0.02, 0.95, light) + skin + 0.2 * smoothstep(0.9, 1.0, light), 0.0, 1.0);
	vec3 drawn = mix(vec3(0.03, 0.0, 0.16), vec3(0.35, 0.0, 0.62), smoothstep(0.0, 0.25, warm));
	drawn = mix(drawn, vec3(0.92, 0.13, 0.38), smoothstep(0.22, 0.48, warm));
	drawn = mix(drawn, vec3(1.0, 0.6, 0.05), smoothstep(0.45, 0.72, warm));
	drawn = mix(drawn, vec3(1.0, 0.98, 0.72), smoothstep(0.7, 0.98, warm));
	drawn *= 0.97 + 0.06 * sin(roundFrom(uv).y * 900.0);
	return styled(uv, clamp(drawn, 0.0, 1.0));
}
