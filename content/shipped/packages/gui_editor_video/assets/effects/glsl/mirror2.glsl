// One half of the picture looks into a mirror; upright ones have a second mirror below.
vec4 effect(vec2 uv) {
	vec2 seen = vec2(min(uv.x, 1.0 - uv.x), uv.y);
	if (uResY > uResX) seen = mirrored(uv * 2.0 - vec2(0.0, 1.0));
	return mix(getVideoColor(uv), getVideoColor(seen), uIntensity);
}
