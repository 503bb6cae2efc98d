// One steps back from the strip of film, it runs on by one picture, and one is in it again.
vec4 filmAt(vec2 at) {
	float pitch = 1.0 + 0.05 * uResX / uResY;
	float number = floor(at.y / pitch);
	vec2 inside = vec2(at.x, at.y - number * pitch);
	vec2 size = vec2(uResX, uResY) / uResX;
	// Holes run along both sides, eight to a picture as wide as high.
	vec2 hole = vec2(abs(at.x - 0.5) - 0.575, (fract(at.y * size.y / pitch * 7.0 / size.y * floor(size.y + 0.5)) - 0.5) * 0.13);
	vec2 far = abs(hole) - vec2(0.022, 0.028);
	float edge = length(max(far, 0.0)) + min(max(far.x, far.y), 0.0) - 0.008;
	vec3 strip = mix(vec3(0.93, 0.9, 0.83), vec3(0.055, 0.04, 0.035), smoothstep(-0.002, 0.002, edge));
	vec2 rim = (abs(inside - 0.5) - 0.5) * size + 0.02;
	float outside = length(max(rim, 0.0)) - 0.02;
	vec4 picture = number < 0.0 ? getToColor(inside) : getFromColor(inside);
	return mix(picture, vec4(strip, 1.0), smoothstep(-0.001, 0.002, max(outside, max(-inside.y, inside.y - 1.0))));
}

vec4 transition(vec2 uv) {
	float pitch = 1.0 + 0.05 * uResX / uResY;
	float back = smoothstep(0.0, 0.3, progress) * smoothstep(1.0, 0.7, progress);
	float run = clamp((progress - 0.2) / 0.6, 0.0, 1.0);
	float way = run * run * run * (run * (run * 6.0 - 15.0) + 10.0);
	float speed = 30.0 * run * run * (1.0 - run) * (1.0 - run);
	// Fills the picture again before a clip stands alone.
	vec2 at = (uv - 0.5) * (1.0 + 0.26 * back) + 0.5;
	float start = unevenAt(uv);
	vec4 sum = vec4(0.0);
	for (int i = 0; i < 10; i++)
		sum += filmAt(vec2(at.x, at.y - pitch * way + speed * 0.05 * ((float(i) + start) / 10.0 - 0.5)));
	vec4 film = sum / 10.0;
	if (progress < 0.03) film = mix(getFromColor(uv), film, progress / 0.03);
	if (progress > 0.97) film = mix(getToColor(uv), film, (1.0 - progress) / 0.03);
	return film;
}
