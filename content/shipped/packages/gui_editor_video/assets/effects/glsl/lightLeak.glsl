// Warm light falls on the film through a gap in the camera.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 side = vec2(uResX, uResY) / shortSide * 0.5;
	float slow = uTime * 0.55;
	float breath = 0.8 + 0.2 * sin(uTime * 1.7) * sin(uTime * 0.9 + 1.0);
	float edge = side.x - place.x + 0.14 * sin(place.y * 3.0 + slow) + 0.16 * hillsAt(vec2(place.y * 2.0, slow)) - 0.1;
	float other = side.x + place.x + 0.2 * sin(place.y * 2.0 - slow * 1.3) + 0.06;
	vec2 spot = place - side * vec2(0.7 * sin(slow * 0.8), 0.85);
	float orange = exp(-4.6 * max(edge, 0.0)) + 0.5 * exp(-6.0 * dot(spot, spot));
	float red = exp(-6.5 * max(other, 0.0)) * (0.7 + 0.3 * sin(slow * 2.0));
	float white = exp(-13.0 * max(edge + 0.02, 0.0));
	vec3 light = min((vec3(1.0, 0.38, 0.06) * orange + vec3(0.95, 0.12, 0.22) * red + vec3(0.6, 0.55, 0.35) * white) * breath * uIntensity, 1.0);
	// Film that has light on it takes no more of the other colours.
	vec3 veiled = color.rgb * (1.0 - 0.75 * (light.r - light) * breath);
	return vec4(color.a - (color.a - veiled) * (1.0 - light), color.a);
}
