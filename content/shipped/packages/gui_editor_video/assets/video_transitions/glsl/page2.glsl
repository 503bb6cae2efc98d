// The last clip is turned over like the page of a magazine.
vec4 transition(vec2 uv) {
	float way = progress * progress * (3.0 - 2.0 * progress);
	vec2 lean = normalize(vec2(1.0, -0.22 * (1.0 - way)));
	vec2 place = roundFrom(uv);
	float reach = dot(vec2(uResX, uResY) / shortSide * 0.5, abs(lean));
	float roll = 0.1;
	// The page lies flat up to here and then winds around a roll.
	float line = mix(reach + 0.01, -reach - roll * 3.3, way);
	float past = dot(place, lean) - line;
	if (past < 0.0) {
		// Seen here may be the back of what has already come around.
		float back = 3.1416 * roll - past;
		vec2 at = backFrom(place + lean * (back - past));
		if (isInside(at) > 0.0) {
			vec4 paper = getFromColor(at);
			return vec4(mix(paper.rgb, vec3(0.95), 0.82) * (0.93 + 0.07 * exp(past * 14.0)), 1.0);
		}
		vec4 flat_ = getFromColor(uv);
		float shadow = isInside(backFrom(place + lean * (3.1416 * roll - 2.0 * past - 0.06))) * 0.25;
		return vec4(flat_.rgb * (1.0 - shadow), flat_.a);
	}
	vec4 next = getToColor(uv);
	next.rgb *= 1.0 - 0.45 * exp(-7.0 * max(past - roll, 0.0)) * smoothstep(1.0, 0.9, way);
	if (past > roll) return next;
	float turn = asin(past / roll);
	vec2 over = backFrom(place + lean * ((3.1416 - turn) * roll - past));
	if (isInside(over) > 0.0) {
		vec3 paper = mix(getFromColor(over).rgb, vec3(0.95), 0.82);
		return vec4(paper * (0.68 + 0.32 * cos(turn)), 1.0);
	}
	vec2 under = backFrom(place + lean * (turn * roll - past));
	if (isInside(under) > 0.0) return vec4(getFromColor(under).rgb * (0.55 + 0.45 * cos(turn)), 1.0);
	return next;
}
