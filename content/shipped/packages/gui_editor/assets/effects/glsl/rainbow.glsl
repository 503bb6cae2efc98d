// A glass in the sun throws a rainbow across the picture.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = turned(roundFrom(uv), 0.62);
	place.y += 0.16 * place.x * place.x + 0.02 * sin(place.x * 5.0);
	vec3 light = vec3(0.0);
	for (int i = 0; i < 2; i++) {
		float second = float(i);
		float across = (place.y - 0.05 + second * 0.36) / (0.105 - 0.045 * second);
		vec3 hue = exp(-5.0 * pow(vec3(across) - vec3(0.55, 0.0, -0.55), vec3(2.0)));
		float along = smoothstep(0.85, 0.1, abs(place.x + 0.12 - second * 0.3)) * (0.75 + 0.25 * sin(place.x * 9.0 + second * 2.0));
		light += hue * along * (0.62 - 0.27 * second);
	}
	light += vec3(1.0, 0.9, 0.75) * 0.12 * exp(-4.0 * dot(place, place));
	light = min(light * uIntensity, 1.0);
	vec3 shaded = color.rgb * mix(1.0, 0.86, uIntensity);
	return vec4(color.a - (color.a - shaded) * (1.0 - light), color.a);
}
