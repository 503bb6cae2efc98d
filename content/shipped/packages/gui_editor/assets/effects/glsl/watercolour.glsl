// Washes of colour that dry darker at their edges, on rough paper.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 run = vec2(hillsAt(place * 22.0 + 40.0), hillsAt(place * 22.0 + 90.0)) - 0.5;
	run += 0.5 * (vec2(hillsAt(place * 60.0 + 140.0), hillsAt(place * 60.0 + 190.0)) - 0.5);
	vec2 at = uv + backFrom(run * 0.014) - 0.5;
	vec3 soft = getSoftColor(at).rgb;
	vec3 sum = getVideoColor(at).rgb;
	vec2 way = vec2(0.0045, 0.0);
	for (int i = 0; i < 6; i++) {
		sum += getVideoColor(at + backFrom(way) - 0.5).rgb;
		way = vec2(0.5 * way.x - 0.866 * way.y, 0.866 * way.x + 0.5 * way.y);
	}
	vec3 wash = mix(sum / 7.0, soft, 0.22);
	float luma = lumaOf(wash);
	float level = luma * 6.0;
	float flat_ = (floor(level) + smoothstep(0.3, 0.7, fract(level))) / 6.0;
	float rim = smoothstep(0.22, 0.0, abs(fract(level) - 0.5)) * 0.1;
	float pool = hillsAt(place * 6.0 + 10.0) * 0.6 + hillsAt(place * 17.0 + 30.0) * 0.4;
	vec3 pigment = clamp(flat_ + (wash - luma) * 1.55, 0.0, 1.0);
	float grain = hillsAt(place * 240.0 + 700.0);
	vec3 paper = vec3(0.985, 0.975, 0.95) - 0.045 * grain;
	float strength = (0.96 - 0.42 * luma) * (0.8 + 0.36 * pool) + rim;
	vec3 painted = paper * mix(vec3(1.0), pigment * 1.04, clamp(strength, 0.0, 1.0));
	painted = mix(paper, painted, smoothstep(0.0, 0.03, 1.0 - flat_ + 0.02));
	return vec4(mix(color.rgb, painted * color.a, uIntensity), color.a);
}
