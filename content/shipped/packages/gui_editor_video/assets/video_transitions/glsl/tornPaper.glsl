// The last clip is torn off like a page; the rip shows the white of its paper.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	vec2 lean = normalize(vec2(1.0, 0.26));
	vec2 place = roundFrom(uv);
	float reach = dot(vec2(uResX, uResY) / shortSide * 0.5, lean) + 0.13;
	float along = dot(place, vec2(-lean.y, lean.x)) + 5.0;
	float rip = 0.09 * hillsAt(vec2(along * 4.0, 3.0)) + 0.035 * hillsAt(vec2(along * 15.0, 9.0)) + 0.01 * hillsAt(vec2(along * 70.0, 20.0));
	float torn = dot(place, lean) + rip - mix(reach, -reach, way);
	float rim = 0.012 + 0.045 * hillsAt(vec2(along * 9.0, 40.0)) * hillsAt(vec2(along * 31.0, 50.0));
	float edge = 1.5 / shortSide;
	vec4 next = getToColor(uv);
	next.rgb *= 1.0 - 0.5 * exp(-22.0 * max(torn, 0.0));
	vec4 last = getFromColor(uv);
	float fibre = 0.9 + 0.1 * hillsAt(place * 150.0 + 500.0);
	last = mix(last, vec4(vec3(0.97, 0.96, 0.94) * fibre, 1.0), smoothstep(-rim - edge, -rim + edge, torn));
	return mix(last, next, smoothstep(-edge, edge, torn));
}
