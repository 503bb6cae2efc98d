// The sun comes through a cut glass: soft bows in all colours lie on whatever they meet.
vec3 bowAt(vec2 place, vec2 middle, float far, float wide) {
	float across = (length(place - middle) - far) / wide;
	vec3 hue = exp(-2.1 * pow(vec3(across) - vec3(0.85, 0.0, -0.85), vec3(2.0)));
	return hue + vec3(0.35, 0.0, 0.3) * exp(-3.0 * pow(across + 1.75, 2.0));
}

vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv) - eyePoint();
	vec2 bent = place + 0.02 * vec2(hillsAt(place * 4.0 + 20.0), hillsAt(place * 4.0 + 60.0));
	vec3 light = bowAt(bent, vec2(-1.25, -1.1), 1.62, 0.085) * smoothstep(0.75, 0.0, length(place - vec2(-0.03, 0.02)));
	light += 0.6 * bowAt(bent, vec2(-1.0, -1.5), 1.62, 0.04) * smoothstep(0.5, 0.05, length(place - vec2(0.22, -0.42)));
	light += 0.5 * bowAt(bent, vec2(-1.5, -0.7), 1.55, 0.05) * smoothstep(0.5, 0.05, length(place - vec2(-0.3, 0.42)));
	light *= 0.75 + 0.5 * hillsAt(place * vec2(9.0, 7.0) + 100.0);
	// Light adds to what is there and keeps its shades.
	vec3 shaded = color.rgb * vec3(0.8, 0.76, 0.78);
	vec3 seen = shaded * (1.0 + 0.9 * light) + 0.2 * light * (0.35 + 0.65 * lumaOf(color.rgb));
	seen = 1.0 - exp(-1.25 * seen - 0.5 * seen * seen);
	return vec4(mix(color.rgb, min(seen, 1.0) * color.a, uIntensity), color.a);
}
