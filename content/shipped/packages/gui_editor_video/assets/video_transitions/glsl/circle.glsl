// The next clip opens in a growing circle.
uniform float uSoftness;

vec4 transition(vec2 uv) {
	float most = length(vec2(uResX, uResY)) / shortSide * 0.5 + uSoftness;
	float radius = progress * progress * (3.0 - 2.0 * progress) * most;
	return mix(getToColor(uv), getFromColor(uv), smoothstep(radius - uSoftness, radius, length(roundFrom(uv))));
}
