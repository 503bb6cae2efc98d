// Only the outlines are left, as tubes of neon.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 reach = backFrom(vec2(0.0024)) - 0.5;
	vec3 across = getVideoColor(uv + vec2(reach.x, 0.0)).rgb - getVideoColor(uv - vec2(reach.x, 0.0)).rgb;
	vec3 along = getVideoColor(uv + vec2(0.0, reach.y)).rgb - getVideoColor(uv - vec2(0.0, reach.y)).rgb;
	float edge = sqrt(dot(across, across) + dot(along, along));
	float tube = smoothstep(0.1, 0.55, edge);
	vec2 place = roundFrom(uv);
	vec3 hue = 0.55 + 0.45 * cos(6.2832 * (place.x * 0.35 + place.y * 0.5 - uTime * 0.14 + vec3(0.0, 0.36, 0.62)));
	vec3 night = color.rgb * vec3(0.13, 0.09, 0.2) + hue * tube * 1.25 + pow(tube, 4.0) * 0.5;
	night += hue * 0.14 * smoothstep(0.03, 0.3, edge);
	return vec4(mix(color.rgb, night * color.a, uIntensity), color.a);
}
