// The sun shines into the lens and leaves its circles on the picture.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 side = vec2(uResX, uResY) / shortSide * 0.5;
	vec2 sun = side * vec2(-0.62 + 0.16 * sin(uTime * 0.4), 0.66 + 0.06 * cos(uTime * 0.5));
	vec2 from = place - sun;
	float away = length(from);
	float rays = 0.6 + 0.4 * hillsAt(vec2(atan(from.y, from.x) * 5.0 + 20.0, uTime * 0.25));
	vec3 light = vec3(1.0, 0.86, 0.6) * (0.055 / (away * away + 0.05)) * rays;
	light += vec3(1.0, 0.55, 0.25) * 0.35 * exp(-3.0 * away);
	light += vec3(0.9, 0.6, 0.4) * 0.25 * exp(-60.0 * abs(from.y)) * exp(-2.2 * abs(from.x));
	for (int i = 0; i < 5; i++) {
		float step_ = float(i);
		vec2 middle = -sun * (0.25 + 0.42 * step_ - 0.5 * step(3.5, step_));
		float size = 0.045 + 0.06 * chanceAt(vec2(step_, 5.0)) + 0.018 * step_;
		float ring = length(place - middle) / size;
		vec3 hue = 0.5 + 0.5 * cos(vec3(0.0, 2.1, 4.2) + step_ * 1.7);
		light += mix(hue, vec3(1.0, 0.7, 0.4), 0.4) * smoothstep(1.0, 0.9, ring) * (0.08 + 0.14 * smoothstep(0.4, 1.0, ring));
	}
	light = min(light * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - light), color.a);
}
