// Printed in a comic: few colours, dots in the shades and ink around the shapes.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 reach = backFrom(vec2(0.0022)) - 0.5;
	float left = lumaOf(getVideoColor(uv - vec2(reach.x, 0.0)).rgb);
	float right = lumaOf(getVideoColor(uv + vec2(reach.x, 0.0)).rgb);
	float below = lumaOf(getVideoColor(uv - vec2(0.0, reach.y)).rgb);
	float above = lumaOf(getVideoColor(uv + vec2(0.0, reach.y)).rgb);
	float ink = smoothstep(0.1, 0.28, length(vec2(right - left, above - below)));

	vec3 soft = mix(getSoftColor(uv).rgb, color.rgb, 0.75);
	float luma = lumaOf(soft);
	vec3 flat_ = clamp(luma + (soft - luma) * 1.7, 0.0, 1.0);
	flat_ = mix(flat_, floor(flat_ * 4.0 + 0.5) / 4.0, 0.8) * 1.08 + 0.04;
	vec2 dot_ = fract(turned(place, 0.6) * 95.0) - 0.5;
	float size = 0.62 * sqrt(clamp(0.75 - luma, 0.0, 1.0));
	float isDot = smoothstep(size + 0.08, size - 0.08, length(dot_));
	vec3 print = mix(flat_, flat_ * flat_ * 0.72, isDot);
	print = mix(print, vec3(0.05, 0.04, 0.09), ink);
	return vec4(mix(color.rgb, print * color.a, uIntensity), color.a);
}
