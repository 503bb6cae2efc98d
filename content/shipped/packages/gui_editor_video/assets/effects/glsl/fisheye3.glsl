// A very wide lens close by: straight lines bow, and the corners grow dark.
vec4 effect(vec2 uv) {
	vec2 middle = eyePoint();
	vec2 half_ = 0.5 * vec2(uResX, uResY) / shortSide;
	vec2 from = roundFrom(uv) - middle;
	// Each way ends at the picture's edge, so that the whole picture is seen.
	vec2 reach = half_ - sign(from) * middle;
	vec2 part = from / reach;
	float away = length(part) / 1.4142;
	float wide = 0.95 * uIntensity + 0.001;
	float bent = tan(away * wide) / tan(wide) / max(away, 0.0001);
	vec4 color = getVideoColor(backFrom(middle + from * bent));
	color.r = getVideoColor(backFrom(middle + from * bent * (1.0 - 0.008 * uIntensity * away * away))).r;
	return vec4(color.rgb * (1.0 - 0.9 * uIntensity * smoothstep(0.74, 1.02, away)), color.a);
}
