// Seen through clear water, with light playing on the ground.
vec4 effect(vec2 uv) {
	vec2 place = roundFrom(uv);
	vec2 wave = vec2(
		sin(place.y * 13.0 + uTime * 1.9) + 0.6 * sin(place.x * 9.0 + place.y * 21.0 - uTime * 2.3),
		cos(place.x * 12.0 - uTime * 1.6) + 0.6 * sin(place.x * 17.0 - place.y * 8.0 + uTime * 2.1));
	vec4 color = getVideoColor(mirrored(uv + wave * 0.0055 * uIntensity));
	vec2 at = place * 7.0;
	float net = 0.0;
	for (int i = 0; i < 3; i++) {
		float layer = float(i);
		at += vec2(sin(at.y * 1.1 + uTime * 0.9 + layer * 2.0), cos(at.x * 1.2 - uTime * 0.8 - layer)) * 0.75;
		float line = abs(sin(at.x) * cos(at.y * 1.1));
		net += pow(1.0 - min(line * 1.6, 1.0), 5.0);
	}
	vec3 sea = color.rgb * vec3(0.58, 0.9, 0.98) + vec3(0.0, 0.035, 0.06) * color.a;
	sea *= 0.9 + 0.24 * net * smoothstep(0.0, 0.6, uv.y + 0.3);
	return vec4(mix(color.rgb, sea, uIntensity), color.a);
}
