// Cameras flash, and the picture takes a moment to come back.
vec4 effect(vec2 uv) {
	float beat = uTime * 1.8;
	float flash = exp(-5.5 * fract(beat)) * step(0.25, chanceAt(vec2(floor(beat), 4.0))) * uIntensity;
	vec4 color = getVideoColor((uv - 0.5) * (1.0 - 0.05 * flash) + 0.5);
	vec2 from = roundFrom(uv) - (chancesAt(vec2(floor(beat), 8.0)).xy - 0.5) * 0.8;
	vec3 light = vec3(1.0, 0.98, 0.94) * flash * (0.55 + 0.6 * exp(-3.0 * dot(from, from)));
	vec3 lit = color.rgb * (1.0 + flash);
	return vec4(color.a - (color.a - min(lit, color.a)) * (1.0 - min(light, 1.0)), color.a);
}
