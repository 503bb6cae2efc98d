// Falls over from behind and lands upright.
vec4 animate(vec2 uv) {
	float fallen = pow(abs(cos(time * 3.1416 * 1.5)), 1.5) * pow(1.0 - time, 1.3);
	float foot = 0.5 * uShare * uResY / shortSide;
	vec2 place = roundFrom(uv).yx + vec2(foot, 0.0);
	vec2 at = turnedAway(place, fallen * 1.52) - vec2(foot, 0.0);
	return getMovedColor(backFrom(at.yx)) * smoothstep(0.0, 0.1, time);
}
