// A very wide lens bends the world around the middle.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	float away = length(place);
	float bent = mix(away, 0.62 * pow(away / 0.62, 1.55), uIntensity);
	vec2 at = backFrom(place / max(away, 0.0001) * bent);
	vec4 color = getVideoColor(mirrored(at));
	color.r = getVideoColor(mirrored(backFrom(place / max(away, 0.0001) * bent * (1.0 + 0.012 * uIntensity * away)))).r;
	return vec4(color.rgb * (1.0 - 0.65 * uIntensity * smoothstep(0.45, 1.0, away)), color.a);
}
