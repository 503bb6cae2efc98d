// Carried in a wallet for years: creases, worn corners and faded colours.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 fold = uv - vec2(0.5, 0.47) + 0.012 * vec2(hillsAt(vec2(uv.y * 9.0, 3.0)) - 0.5, hillsAt(vec2(uv.x * 9.0, 8.0)) - 0.5);
	fold *= vec2(uResX, uResY) / shortSide;
	float worn = hillsAt(place * 60.0 + 200.0) * 0.6 + hillsAt(place * 170.0 + 500.0) * 0.4;
	float crease = smoothstep(0.0085 * worn, 0.0, abs(fold.x)) + smoothstep(0.0085 * worn, 0.0, abs(fold.y));
	float dent = (fold.x > 0.0 ? -1.0 : 1.0) * exp(-26.0 * abs(fold.x)) + (fold.y > 0.0 ? 1.0 : -1.0) * exp(-26.0 * abs(fold.y));
	vec2 small = turned(place, 0.45);
	float line = small.y - 0.22 + 0.05 * sin(small.x * 6.0);
	crease += 0.6 * smoothstep(0.004 * worn, 0.0, abs(line)) * smoothstep(-0.1, 0.3, small.x);
	vec2 edge = (0.5 - abs(uv - 0.5)) * vec2(uResX, uResY) / shortSide;
	float corner = min(edge.x, edge.y) + 0.5 * max(0.0, edge.x + edge.y - 0.05);
	float rubbed = smoothstep(0.055 * worn + 0.004, 0.0, corner);
	vec3 old = mix(color.rgb, vec3(lumaOf(color.rgb)), 0.35) * vec3(0.9, 0.84, 0.7) + vec3(0.09, 0.075, 0.05);
	old *= 1.0 + 0.1 * dent;
	old *= 0.94 + 0.09 * hillsAt(place * 4.0 + 20.0);
	old = mix(old, vec3(0.93, 0.9, 0.83), clamp(crease + rubbed, 0.0, 1.0) * 0.85);
	return vec4(mix(color.rgb, old * color.a, uIntensity), color.a);
}
