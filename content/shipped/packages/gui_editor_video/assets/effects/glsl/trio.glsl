// Three strips show the same moment, the outer ones in other colours.
vec4 effect(vec2 uv) {
	bool isWide = uResX > uResY;
	float along = isWide ? uv.x : uv.y;
	float strip = floor(along * 3.0);
	float inside = fract(along * 3.0);
	float from = 0.333 + inside / 3.0;
	vec2 at = isWide ? vec2(from, uv.y) : vec2(uv.x, from);
	vec4 color = getVideoColor(at);
	float luma = lumaOf(color.rgb);
	float beat = step(0.5, fract(uTime * 0.5));
	vec3 cold = mix(vec3(0.08, 0.03, 0.2), vec3(0.55, 0.95, 1.0), luma);
	vec3 warm = mix(vec3(0.2, 0.02, 0.1), vec3(1.0, 0.85, 0.5), luma);
	vec3 outer = strip < 0.5 != beat > 0.5 ? cold : warm;
	vec3 seen = strip == 1.0 ? color.rgb : outer * color.a;
	float gap = smoothstep(0.0, 0.012, min(inside, 1.0 - inside));
	return mix(getVideoColor(uv), vec4(seen * gap, color.a), uIntensity);
}
