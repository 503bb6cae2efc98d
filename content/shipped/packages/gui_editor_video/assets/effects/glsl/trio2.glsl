// The same moment three times, the outer ones in other colours.
vec4 effect(vec2 uv) {
	float across = fract(uv.x * 3.0);
	vec2 at = vec2(0.333 + across / 3.0, uv.y);
	float strip = floor(uv.x * 3.0);
	float edge = min(across, 1.0 - across);
	if (uResY > uResX) {
		// Faces stay whole, between two rows of small ones.
		strip = uv.y > 0.8 ? 0.0 : uv.y < 0.2 ? 2.0 : 1.0;
		at = strip == 1.0
			? mirrored(vec2(0.5 + (uv.x - 0.5) * 1.3, 0.19 + (uv.y - 0.2) * 1.3))
			: vec2(fract(uv.x * 4.0), 0.18 + 4.0 * (strip == 0.0 ? uv.y - 0.8 : uv.y));
		edge = 3.0 * min(abs(uv.y - 0.8), abs(uv.y - 0.2)) * uResY / uResX;
	}
	vec4 color = getVideoColor(at);
	float luma = lumaOf(color.rgb);
	float beat = step(0.5, fract(uTime * 0.5));
	vec3 cold = mix(vec3(0.08, 0.03, 0.2), vec3(0.55, 0.95, 1.0), luma);
	vec3 warm = mix(vec3(0.2, 0.02, 0.1), vec3(1.0, 0.85, 0.5), luma);
	vec3 outer = (strip < 0.5) != (beat > 0.5) ? cold : warm;
	vec3 seen = strip == 1.0 ? color.rgb : outer * color.a;
	return mix(getVideoColor(uv), vec4(seen * smoothstep(0.0, 0.012, edge), color.a), uIntensity);
}
