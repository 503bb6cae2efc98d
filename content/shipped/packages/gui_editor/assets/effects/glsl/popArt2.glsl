// Four prints of one picture, each in loud inks of its own.
vec4 effect(vec2 uv) {
	vec2 cell = floor(uv * 2.0);
	vec2 at = fract(uv * 2.0);
	float print = cell.x + cell.y * 2.0;
	vec3 dark = print < 0.5 ? vec3(0.1, 0.05, 0.35) : print < 1.5 ? vec3(0.45, 0.02, 0.2) : print < 2.5 ? vec3(0.02, 0.22, 0.3) : vec3(0.25, 0.03, 0.4);
	vec3 middle = print < 0.5 ? vec3(0.98, 0.25, 0.45) : print < 1.5 ? vec3(0.1, 0.65, 0.75) : print < 2.5 ? vec3(0.98, 0.55, 0.12) : vec3(0.25, 0.8, 0.4);
	vec3 light = print < 0.5 ? vec3(1.0, 0.9, 0.25) : print < 1.5 ? vec3(1.0, 0.78, 0.85) : print < 2.5 ? vec3(0.75, 0.95, 0.9) : vec3(1.0, 0.85, 0.3);
	vec4 sketch = sketchAt(at);
	float tone = smoothstep(0.02, 0.9, lumaOf(sketch.rgb));
	float count = min(64.0, shortSide / 8.0);
	float far = length(fract(turned(roundFrom(at) * 0.5, 0.78) * count) - 0.5);
	float soft = 1.4 * count / shortSide;
	float size = 0.74 * sqrt(clamp((0.68 - tone) / 0.26, 0.0, 1.0));
	vec3 seen = mix(light, middle, smoothstep(size + soft, size - soft, far));
	seen = mix(seen, dark, max(smoothstep(0.25, 0.22, tone), inkOf(sketch.a, 0.45)));
	return styled(uv, seen);
}
