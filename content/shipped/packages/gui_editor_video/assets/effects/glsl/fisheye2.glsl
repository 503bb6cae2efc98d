// A very wide lens close by: straight lines bow, and the corners grow dark.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float reach = 0.5 * length(vec2(uResX, uResY)) / shortSide;
	float away = length(place) / reach;
	float wide = 1.02 * uIntensity + 0.001;
	float bent = tan(away * wide) / tan(wide) / max(away, 0.0001);
	vec4 color = getVideoColor(backFrom(place * bent));
	color.r = getVideoColor(backFrom(place * bent * (1.0 - 0.008 * uIntensity * away * away))).r;
	return vec4(color.rgb * (1.0 - 0.9 * uIntensity * smoothstep(0.72, 1.02, away)), color.a);
}
