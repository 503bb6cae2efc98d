// The next clip opens in a growing circle.
uniform float uSoftness;

vec4 transition(vec2 uv) {
	float away = length((uv - 0.5) * vec2(ratio, 1.0)) / length(vec2(ratio, 1.0) * 0.5);
	float radius = progress * (1.0 + uSoftness);
	return mix(getToColor(uv), getFromColor(uv), smoothstep(radius - uSoftness, radius, away));
}
