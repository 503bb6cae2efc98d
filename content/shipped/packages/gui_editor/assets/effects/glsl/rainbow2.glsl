// A glass in the sun throws a small rainbow across the picture.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = turned(roundFrom(uv), 0.62);
	place.y += 0.2 * place.x * place.x + 0.012 * sin(place.x * 6.0);
	float wide = 0.062 + 0.035 * place.x;
	float across = (place.y + 0.1) / max(wide, 0.02);
	vec3 hue = exp(-3.6 * pow(vec3(across) - vec3(0.62, 0.0, -0.62), vec3(2.0)));
	float along = smoothstep(0.62, 0.1, abs(place.x - 0.06)) * (0.8 + 0.2 * sin(place.x * 9.0));
	vec3 light = hue * along * 0.62 + vec3(1.0, 0.9, 0.75) * 0.1 * exp(-3.0 * dot(place, place));
	light = min(light * uIntensity, 1.0);
	vec3 shaded = color.rgb * mix(1.0, 0.9, uIntensity);
	return vec4(color.a - (color.a - shaded) * (1.0 - light), color.a);
}
