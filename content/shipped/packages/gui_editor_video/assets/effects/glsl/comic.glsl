// Printed in a comic: few shades, dots in the darker ones and ink around the shapes.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 reach = backFrom(vec2(0.0024)) - 0.5;
	float left = lumaOf(getVideoColor(uv - vec2(reach.x, 0.0)).rgb);
	float right = lumaOf(getVideoColor(uv + vec2(reach.x, 0.0)).rgb);
	float below = lumaOf(getVideoColor(uv - vec2(0.0, reach.y)).rgb);
	float above = lumaOf(getVideoColor(uv + vec2(0.0, reach.y)).rgb);
	float ink = smoothstep(0.12, 0.3, length(vec2(right - left, above - below)));

	float luma = mix(0.25 * (left + right + below + above), lumaOf(getSoftColor(uv).rgb), 0.2);
	float level = luma * 4.0;
	float shade = (floor(level) + smoothstep(0.42, 0.58, fract(level))) / 4.0;
	vec3 hue = (color.rgb + 0.06) / (lumaOf(color.rgb) + 0.06);
	vec3 paper = mix(vec3(1.0), hue, 1.35) * (0.16 + 0.88 * shade);
	float size = 0.55 * sqrt(clamp(0.8 - luma, 0.0, 1.0));
	float isDot = smoothstep(size + 0.1, size - 0.1, length(fract(turned(place, 0.6) * 88.0) - 0.5));
	vec3 print = paper * mix(vec3(1.0), vec3(0.72, 0.66, 0.74), isDot);
	print = mix(print, vec3(0.06, 0.04, 0.1), ink);
	return vec4(mix(color.rgb, clamp(print, 0.0, 1.0) * color.a, uIntensity), color.a);
}
