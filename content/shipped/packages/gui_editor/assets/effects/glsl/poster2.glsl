// Printed in a few flat colours, with drawn lines for what they leave out.
vec4 effect(vec2 uv) {
	vec4 sketch = sketchAt(uv);
	float tone = smoothstep(0.02, 0.9, lumaOf(sketch.rgb));
	float soft = 0.013;
	vec3 cut = vec3(0.06, 0.13, 0.26);
	cut = mix(cut, vec3(0.8, 0.17, 0.18), smoothstep(0.2 - soft, 0.2 + soft, tone));
	cut = mix(cut, vec3(0.42, 0.64, 0.68), smoothstep(0.42 - soft, 0.42 + soft, tone));
	cut = mix(cut, vec3(0.98, 0.9, 0.7), smoothstep(0.62 - soft, 0.62 + soft, tone));
	cut = mix(cut, vec3(0.06, 0.13, 0.26), 0.95 * inkOf(sketch.a, 0.6));
	cut -= 0.03 * grainAt(roundFrom(uv) * 260.0);
	return styled(uv, cut);
}
