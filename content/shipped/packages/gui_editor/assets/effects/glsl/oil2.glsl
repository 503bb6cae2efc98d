// Oil on canvas: thick strokes that follow the shapes and catch the light.
vec4 effect(vec2 uv) {
	vec3 seen = paintAt(uv);
	vec3 brush = reliefAt(uv);
	float light = lumaOf(seen);
	vec3 paint = clamp(mix(vec3(light), seen, 1.45), 0.0, 1.0);
	paint = mix(paint, paint * paint * (3.0 - 2.0 * paint), 0.5);
	// Skin and sky are painted smoothly.
	float thick = 0.17 + 0.83 * brush.g;
	paint *= 1.0 + 0.5 * thick * (brush.r - 0.5);
	float shine = thick * brush.b;
	paint += shine * (0.6 + 0.9 * light);
	return styled(uv, clamp(paint, 0.0, 1.0));
}
