// A film of the twenties: grey and brown, scratched, and turned by hand.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	float moment = floor(uSeconds * 16.0);
	vec4 chance = chancesAt(vec2(moment, 7.0));
	vec2 at = uv + 0.0016 * (chance.xy - 0.5);
	vec3 seen = mix(getVideoColor(at).rgb, calmAt(at), 0.6);
	float light = dot(seen, vec3(0.12, 0.55, 0.33));
	float glow = lumaOf(getSoftColor(uv).rgb);
	light = smoothstep(0.04, 0.86, light) * 0.92 + 0.16 * glow;
	light *= 0.99 + 0.02 * chance.z;
	light += 0.05 * (chanceAt(floor(place * 420.0) + 37.0 * moment) - 0.5);
	float line = abs(place.x - 0.9 * (chanceAt(vec2(floor(uSeconds * 2.0), 3.0)) - 0.5) - 0.002 * sin(place.y * 9.0 + moment));
	light += 0.28 * smoothstep(0.0016, 0.0, line) * step(0.45, chance.w);
	vec4 speck = chancesAt(vec2(moment, 31.0));
	vec2 dust = (place - (speck.xy - 0.5) * vec2(1.3, 0.9)) * vec2(1.0, 1.0 + 2.0 * speck.z);
	light -= 0.6 * smoothstep(0.012 * speck.w, 0.004 * speck.w, length(dust));
	vec2 corner = abs(uv - 0.5) * 2.0;
	light *= 1.05 - 0.75 * pow(length(corner) / 1.42, 3.0);
	vec2 gate = max(corner * vec2(uResX, uResY) / shortSide - vec2(uResX, uResY) / shortSide + 0.1, vec2(0.0));
	light *= smoothstep(0.1, 0.085, length(gate));
	vec3 drawn = mix(vec3(0.07, 0.045, 0.03), vec3(1.0, 0.93, 0.78), clamp(light, 0.0, 1.0));
	return vec4(mix(color.rgb, drawn * color.a, uIntensity), color.a);
}
