/** The colour at a place of a picture that has a few large dots, which flow into each other. */
export const dotsAt = `
vec4 dotsAt(sampler2D dots, vec2 place) {
	ivec2 last = textureSize(dots, 0) - 1;
	vec2 at = place * vec2(last + 1);
	ivec2 dot = ivec2(floor(at));
	vec2 part = at - floor(at) - 0.5;
	vec2 weights[3] = vec2[3](
		0.5 * (0.5 - part) * (0.5 - part), 0.75 - part * part, 0.5 * (0.5 + part) * (0.5 + part)
	);
	vec4 color = vec4(0.0);
	for (int x = 0; x < 3; x++)
		for (int y = 0; y < 3; y++)
			color += weights[x].x * weights[y].y *
				texelFetch(dots, clamp(dot + ivec2(x, y) - 1, ivec2(0), last), 0);
	return color;
}
`;
