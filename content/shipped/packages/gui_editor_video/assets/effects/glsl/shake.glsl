// The ground shakes in hard bursts.
vec4 effect(vec2 uv) {
	float burst = exp(-3.2 * fract(uTime * 0.9)) * uIntensity;
	vec2 jolt = vec2(sin(uTime * 61.0) + 0.5 * sin(uTime * 97.0), cos(uTime * 53.0) + 0.5 * sin(uTime * 83.0));
	vec2 offset = backFrom(jolt * 0.022 * burst) - 0.5;
	vec2 at = (uv - 0.5) * (1.0 - 0.09 * uIntensity) + 0.5 + offset;
	vec4 color = vec4(0.0);
	for (int i = 0; i < 5; i++) color += getVideoColor(at + offset * (float(i) - 2.0) * 0.22);
	color *= 0.2;
	color.r = mix(color.r, getVideoColor(at + offset * 0.5).r, 0.6);
	return color;
}
