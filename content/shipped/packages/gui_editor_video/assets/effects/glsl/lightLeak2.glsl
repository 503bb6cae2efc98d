// Warm light creeps in from the sides, as through a gap in the camera.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 side = vec2(uResX, uResY) / shortSide * 0.5;
	float slow = uTime * 0.5;
	float right = side.x - place.x + 0.16 * hillsAt(vec2(place.y * 2.2 + 20.0, slow)) + 0.05 * sin(place.y * 3.0 + slow);
	float left = side.x + place.x + 0.2 * hillsAt(vec2(place.y * 1.7 + 50.0, slow * 0.8));
	float first = 0.62 + 0.38 * sin(uTime * 1.1);
	float second = 0.5 + 0.5 * sin(uTime * 0.8 + 2.2);
	vec3 light = vec3(1.0, 0.42, 0.1) * exp(-4.6 * right) * first * 1.9;
	light += vec3(1.0, 0.8, 0.45) * exp(-12.0 * right) * first * 1.9;
	light += vec3(1.0, 0.22, 0.24) * exp(-6.5 * left) * second * 1.9;
	light += vec3(1.0, 0.5, 0.2) * 0.05;
	light = min(light * uIntensity, 1.0);
	return vec4(color.a - (color.a - color.rgb) * (1.0 - light), color.a);
}
