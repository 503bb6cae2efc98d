// Seen through clear water, with light playing on the ground.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec2 wave = vec2(
		sin(place.y * 13.0 + uTime * 1.9) + 0.6 * sin(place.x * 9.0 + place.y * 21.0 - uTime * 2.3),
		cos(place.x * 12.0 - uTime * 1.6) + 0.6 * sin(place.x * 17.0 - place.y * 8.0 + uTime * 2.1));
	vec4 color = getVideoColor(mirrored(uv + wave * 0.0055 * uIntensity));
	vec2 at = place * 5.0;
	float net = 0.0;
	for (int i = 0; i < 3; i++) {
		float layer = float(i);
		at += vec2(sin(at.y * 1.3 + uTime * 0.9 + layer), cos(at.x * 1.2 - uTime * 0.8 - layer)) * 0.7;
		net += 1.0 / (abs(sin(at.x) + cos(at.y)) * 9.0 + 0.6);
	}
	net = pow(net / 3.0, 1.5);
	vec3 sea = color.rgb * vec3(0.72, 0.98, 1.04) + vec3(0.0, 0.035, 0.05) * color.a;
	sea += vec3(0.75, 0.95, 0.9) * net * 0.5 * (0.25 + lumaOf(color.rgb)) * color.a;
	return vec4(mix(color.rgb, sea, uIntensity), color.a);
}
