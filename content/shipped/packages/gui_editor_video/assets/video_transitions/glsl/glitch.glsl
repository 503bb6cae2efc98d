// The picture breaks up and comes back as the next one.
float random(vec2 seed) {
	return fract(sin(dot(seed, vec2(12.9898, 78.233))) * 43758.5453);
}

vec4 transition(vec2 uv) {
	float strength = sin(progress * 3.1416);
	float beat = floor(progress * 14.0);
	vec2 block = floor(uv * vec2(12.0 * ratio, 12.0));
	float noise = random(block + beat);
	float jump = (noise - 0.5) * 0.25 * strength * step(1.0 - strength * 0.6, random(vec2(block.y, beat)));
	vec2 at = vec2(fract(uv.x + jump), uv.y);
	float parting = 0.02 * strength;
	vec4 from = vec4(getFromColor(at + vec2(parting, 0.0)).r, getFromColor(at).g, getFromColor(at - vec2(parting, 0.0)).b, 1.0);
	vec4 to = vec4(getToColor(at + vec2(parting, 0.0)).r, getToColor(at).g, getToColor(at - vec2(parting, 0.0)).b, 1.0);
	return noise * 0.6 + 0.2 < progress ? to : from;
}
