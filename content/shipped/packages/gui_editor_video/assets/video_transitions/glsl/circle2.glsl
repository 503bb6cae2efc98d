// The next clip opens in a growing circle, from where one looks at it.
uniform float uSoftness;

vec4 transition(vec2 uv) {
	vec2 corner = vec2(uResX, uResY) / shortSide * 0.5 + abs(eyePoint());
	float radius = progress * progress * (3.0 - 2.0 * progress) * (length(corner) + uSoftness);
	return mix(getToColor(uv), getFromColor(uv), smoothstep(radius - uSoftness, radius, length(roundFrom(uv) - eyePoint())));
}
