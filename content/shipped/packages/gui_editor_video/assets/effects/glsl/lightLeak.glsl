// Warm light falls on the film through a gap in the camera.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 side = vec2(uResX, uResY) / shortSide * 0.5;
	float slow = uTime * 0.55;
	float breath = 0.75 + 0.25 * sin(uTime * 1.7) * sin(uTime * 0.9 + 1.0);
	float edge = side.x - place.x + 0.14 * sin(place.y * 3.0 + slow) + 0.1 * hillsAt(vec2(place.y * 2.0, slow));
	float other = side.x + place.x + 0.2 * sin(place.y * 2.0 - slow * 1.3) + 0.12;
	vec3 light = vec3(1.0, 0.36, 0.08) * exp(-5.0 * max(edge - 0.06, 0.0));
	light += vec3(1.0, 0.75, 0.35) * exp(-13.0 * max(edge, 0.0));
	light += vec3(0.95, 0.18, 0.3) * exp(-6.5 * max(other, 0.0)) * (0.6 + 0.4 * sin(slow * 2.0));
	vec2 spot = place - side * vec2(0.7 * sin(slow * 0.8), 0.75);
	light += vec3(1.0, 0.55, 0.2) * 0.55 * exp(-7.0 * dot(spot, spot));
	light = min(light * breath * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - light), color.a);
}
