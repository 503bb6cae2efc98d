// Evening sun through a window falls on whom one looks at.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = turned(roundFrom(uv) - 1.4 * eyePoint(), -0.28);
	place.x += place.y * 0.22;
	vec2 pane = place * vec2(1.55, 1.3) + vec2(0.42, 0.42);
	vec2 bar = abs(fract(pane) - 0.5);
	vec2 inside = smoothstep(vec2(0.475), vec2(0.435), bar);
	vec2 outer = smoothstep(vec2(1.06), vec2(0.97), abs(pane));
	float light = inside.x * inside.y * outer.x * outer.y;
	light *= 0.86 + 0.14 * hillsAt(place * 5.0 + 30.0);
	vec3 shade = color.rgb * vec3(0.42, 0.42, 0.52);
	vec3 lit = color.a - (color.a - color.rgb * vec3(1.08, 0.98, 0.8)) * (1.0 - vec3(0.3, 0.17, 0.03));
	return vec4(mix(color.rgb, mix(shade, lit, light), uIntensity), color.a);
}
