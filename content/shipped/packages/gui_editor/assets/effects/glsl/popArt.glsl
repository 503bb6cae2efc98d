// Four prints of one picture, each in loud colours of its own.
vec4 effect(vec2 uv) {
	vec2 cell = floor(uv * 2.0);
	vec2 at = fract(uv * 2.0);
	vec4 plain = getVideoColor(uv);
	vec4 color = getVideoColor(at);
	float luma = lumaOf(color.rgb);
	float print = cell.x + cell.y * 2.0;
	vec3 dark = print < 0.5 ? vec3(0.1, 0.05, 0.35) : print < 1.5 ? vec3(0.45, 0.02, 0.2) : print < 2.5 ? vec3(0.02, 0.22, 0.3) : vec3(0.25, 0.03, 0.4);
	vec3 middle = print < 0.5 ? vec3(0.98, 0.25, 0.45) : print < 1.5 ? vec3(0.1, 0.65, 0.75) : print < 2.5 ? vec3(0.98, 0.55, 0.12) : vec3(0.25, 0.8, 0.4);
	vec3 light = print < 0.5 ? vec3(1.0, 0.9, 0.25) : print < 1.5 ? vec3(1.0, 0.78, 0.85) : print < 2.5 ? vec3(0.75, 0.95, 0.9) : vec3(1.0, 0.85, 0.3);
	float count = min(55.0, shortSide / 9.0);
	float dots = length(fract(turned(roundFrom(at) * 0.5, 0.78) * count) - 0.5);
	float shade = luma + (0.35 - dots) * 0.22;
	vec3 seen = mix(dark, middle, smoothstep(0.25, 0.29, shade));
	seen = mix(seen, light, smoothstep(0.55, 0.59, shade));
	return mix(plain, vec4(seen * color.a, color.a), uIntensity);
}
