// A prism at the side of the lens repeats the picture and breaks its light.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = turned(roundFrom(uv), 0.35 + 0.08 * sin(uTime * 0.6));
	float reach = 0.5 * uResX / shortSide;
	float side = place.x < 0.0 ? -1.0 : 1.0;
	float inside = abs(place.x) - reach * 0.42 + 0.02 * sin(uTime * 0.9);
	float glass = smoothstep(0.0, 0.05, inside) * uIntensity;
	vec2 shift = backFrom(turned(vec2(side * 0.3, 0.05), -0.35)) - 0.5;
	vec3 again = vec3(
		getVideoColor(mirrored(uv - shift * 0.92)).r,
		getVideoColor(mirrored(uv - shift)).g,
		getVideoColor(mirrored(uv - shift * 1.08)).b);
	vec3 rainbow = 0.5 + 0.5 * cos(6.2832 * (inside * 2.4 - vec3(0.05, 0.38, 0.7)));
	float band = smoothstep(0.0, 0.03, inside) * smoothstep(0.36, 0.05, inside);
	vec3 seen = mix(color.rgb, max(again, color.rgb * 0.35), glass * 0.8);
	vec3 light = rainbow * band * 0.42 * uIntensity * (0.8 + 0.2 * sin(uTime * 1.3 + side));
	return vec4(color.a - (color.a - seen) * (1.0 - light), color.a);
}
