// Night, and two neon signs beside the scene: one pink, one blue.
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	vec2 place = roundFrom(uv);
	vec2 reach = backFrom(vec2(0.03, 0.0)) - 0.5;
	vec3 soft = getSoftColor(uv).rgb;
	float turn = lumaOf(getSoftColor(uv + reach).rgb) - lumaOf(getSoftColor(uv - reach).rgb);
	float luma = lumaOf(color.rgb);
	float side = smoothstep(-0.42, 0.42, place.x * 0.9 - turn * 1.6 + 0.05 * sin(uTime * 0.9));
	vec3 sign_ = mix(vec3(1.0, 0.1, 0.5), vec3(0.08, 0.5, 1.0), side);
	sign_ += vec3(0.3, 0.0, 0.35) * (1.0 - abs(2.0 * side - 1.0));
	float hum = 0.96 + 0.04 * sin(uTime * 31.0) * step(0.8, hillsAt(vec2(uTime * 3.0, 5.0)));
	vec3 night = vec3(0.02, 0.01, 0.06) + sign_ * (1.25 * pow(luma, 1.35) + 0.2 * luma) * hum;
	night += (0.2 * color.rgb + 0.55 * vec3(pow(luma, 3.5))) * (0.8 + 0.2 * luma);
	night += sign_ * 0.3 * pow(lumaOf(soft), 2.0);
	return vec4(mix(color.rgb, min(night, 1.0) * color.a, uIntensity), color.a);
}
