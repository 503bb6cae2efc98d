// Dots grow from one corner to the other until they meet.
vec4 transition(vec2 uv) {
	vec2 place = roundFrom(uv) * 15.0;
	vec2 middle = (floor(place) + 0.5) / 15.0;
	vec2 corner = vec2(uResX, uResY) / shortSide * 0.5;
	float due = dot(middle + corner, corner) / dot(corner, corner) * 0.5;
	float size = clamp(progress * 2.1 - due, 0.0, 1.0) * 0.8;
	return mix(getFromColor(uv), getToColor(uv), smoothstep(size, size - 0.06, length(fract(place) - 0.5)) * step(0.001, size));
}
