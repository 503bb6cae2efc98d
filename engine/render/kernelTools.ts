/**
 * What shaders that come as one function can call besides. Chances are made with whole
 * numbers, so that every graphics card throws the same dice.
 */
export const kernelTools = `
#define shortSide min(uResX, uResY)

uint mixedAt(vec2 cell) {
	uvec2 n = uvec2(ivec2(floor(cell)));
	n = 1103515245u * ((n >> 1u) ^ n.yx);
	return 1103515245u * (n.x ^ (n.y >> 3u));
}

float chanceAt(vec2 cell) {
	return float(mixedAt(cell) >> 8u) / 16777216.0;
}

/** Four chances for little more than the price of one. */
vec4 chancesAt(vec2 cell) {
	uvec4 n = mixedAt(cell) * uvec4(747796405u, 2891336453u, 2246822519u, 3266489917u);
	return vec4((n ^ (n >> 15u)) >> 8u) / 16777216.0;
}

/** Soft hills between the chances of neighbours. */
float hillsAt(vec2 at) {
	vec2 cell = floor(at);
	vec2 part = at - cell;
	part *= part * (3.0 - 2.0 * part);
	return mix(
		mix(chanceAt(cell), chanceAt(cell + vec2(1.0, 0.0)), part.x),
		mix(chanceAt(cell + vec2(0.0, 1.0)), chanceAt(cell + 1.0), part.x),
		part.y);
}

/** From the middle, in lengths of the picture's short side: circles stay round. */
vec2 roundFrom(vec2 uv) {
	return (uv - 0.5) * vec2(uResX, uResY) / shortSide;
}

vec2 backFrom(vec2 place) {
	return place * shortSide / vec2(uResX, uResY) + 0.5;
}

/** Where people look first: the middle, and in upright pictures where faces are. */
vec2 eyePoint() {
	return vec2(0.0, 0.18 * max(uResY / uResX - 1.0, 0.0));
}

/** How far from whom one looks at: below 1, faces stay as they are. */
float awayFromFace(vec2 fromEyes) {
	float tall = clamp(uResY / uResX - 1.0, 0.0, 0.8);
	return length(fromEyes / vec2(0.3 + 0.09 * tall, 0.34 + 0.3 * tall));
}

/** From 0 to 1 in a small model's world: sharp in a band across the middle, and up to where heads are. */
float outOfFocus(vec2 uv) {
	return smoothstep(0.14, 0.42, uv.y > 0.58 ? 0.72 * (uv.y - 0.58) : 0.58 - uv.y);
}

/** Different for neighbours, and even over any few pixels: what is blurred stays smooth. */
float unevenAt(vec2 uv) {
	return fract(52.9829189 * fract(dot(floor(uv * vec2(uResX, uResY)), vec2(0.06711056, 0.00583715))));
}

vec2 turned(vec2 place, float angle) {
	float c = cos(angle);
	float s = sin(angle);
	return vec2(c * place.x - s * place.y, s * place.x + c * place.y);
}

/** Which place of a picture that turned around its upright axis is seen here. */
vec2 turnedAway(vec2 place, float angle) {
	float far = 1.6 * max(uResX, uResY) / shortSide;
	float x = place.x * far / (cos(angle) * far - place.x * sin(angle));
	return vec2(x, place.y * (1.0 + x * sin(angle) / far));
}

/** Pictures go on mirrored beyond their sides, so that no edge flies past. */
vec2 mirrored(vec2 uv) {
	return 1.0 - abs(mod(uv, 2.0) - 1.0);
}

/** 1 inside of the picture, 0 outside, and half of it on the edge. */
float isInside(vec2 uv) {
	vec2 edge = (0.5 - abs(uv - 0.5)) * vec2(uResX, uResY) + 0.5;
	return clamp(min(edge.x, edge.y), 0.0, 1.0);
}

float lumaOf(vec3 color) {
	return dot(color, vec3(0.2126, 0.7152, 0.0722));
}
`;
