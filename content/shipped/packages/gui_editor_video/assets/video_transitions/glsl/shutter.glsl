// The blades of a camera close over the last clip and open on the next one.
vec4 transition(vec2 uv) {
	vec2 place = roundFrom(uv);
	float most = length(vec2(uResX, uResY)) / shortSide * 0.5 + 0.02;
	float open = abs(1.0 - 2.0 * progress);
	open = open * open * (3.0 - 2.0 * open);
	float blade = 0.8976;
	float angle = atan(place.y, place.x) + 3.1416 + (1.0 - open) * 0.9;
	float number = floor(angle / blade);
	float inBlade = angle - number * blade;
	float away = length(place) * cos(inBlade - blade * 0.5) / cos(blade * 0.5);
	float hole = open * most / cos(blade * 0.5);
	vec4 color = progress < 0.5 ? getFromColor(uv) : getToColor(uv);
	float past = away - hole;
	float metal = 0.1 + 0.1 * inBlade / blade + 0.16 * exp(-60.0 * max(past, 0.0));
	float edge = 1.5 / shortSide;
	return mix(color, vec4(vec3(metal) * vec3(0.95, 0.97, 1.05), 1.0), smoothstep(-edge, edge, past));
}
