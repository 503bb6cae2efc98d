// Wet colour on rough paper, over a drawing: it flows together, dries darker at its rims, and
// leaves the edge free.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec2 run = vec2(hillsAt(place * 16.0 + 40.0), hillsAt(place * 16.0 + 90.0)) - 0.5;
	run += 0.6 * (vec2(hillsAt(place * 47.0 + 140.0), hillsAt(place * 47.0 + 190.0)) - 0.5);
	vec2 at = uv + backFrom(run * 0.009) - 0.5;
	vec3 wash = paintAt(at);
	vec3 wet = getSoftColor(at).rgb;
	float grain = 0.6 * hillsAt(place * 210.0 + 700.0) + 0.4 * hillsAt(place * 95.0 + 300.0);
	float pool = 0.6 * hillsAt(place * 5.0 + 10.0) + 0.4 * hillsAt(place * 13.0 + 30.0);
	float rim = clamp((lumaOf(wet) - lumaOf(wash)) * 1.6, 0.0, 0.5);
	// Pigment takes light away from the paper.
	vec3 pigment = mix(wash, wet, 0.22);
	float luma = lumaOf(pigment);
	pigment = clamp(luma + (pigment - luma) * 1.45, 0.015, 1.0);
	vec3 density = -log(pigment) * (0.36 + 0.34 * pool + 0.22 * grain + 0.5 * rim);
	vec3 paper = vec3(0.985, 0.972, 0.945) - 0.05 * (1.0 - grain);
	vec2 half_ = 0.5 * vec2(uResX, uResY) / shortSide;
	vec2 near = half_ - abs(place);
	float border = min(near.x, near.y) - 0.045 * hillsAt(place * 5.0 + 400.0) - 0.014 * hillsAt(place * 24.0 + 500.0) - 0.004 * grain;
	float brush = smoothstep(0.0, 0.01, border);
	density += vec3(0.4, 0.46, 0.5) * inkAt(uv, 0.4);
	density *= brush * (1.0 + 0.45 * smoothstep(0.02, 0.0, border));
	return styled(uv, paper * exp(-density));
}
