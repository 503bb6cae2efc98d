#version 310 es
// The right half is the left one in a mirror.
precision highp float;
layout(local_size_x = 16, local_size_y = 16) in;
layout(rgba8, binding = 0) readonly uniform highp image2D inputImage;
layout(rgba8, binding = 1) writeonly uniform highp image2D outputImage;
uniform float uTime;
uniform float uResX;
uniform float uResY;
uniform float uIntensity;

vec4 getVideoColor(vec2 uv) {
	vec2 size = vec2(imageSize(inputImage));
	return imageLoad(inputImage, ivec2(clamp(uv * size, vec2(0.0), size - 1.0)));
}

float random(vec2 seed) {
	return fract(sin(dot(seed, vec2(12.9898, 78.233))) * 43758.5453);
}

vec4 effect(vec2 uv) {
	vec2 at = vec2(mix(uv.x, min(uv.x, 1.0 - uv.x), step(0.5, uIntensity)), uv.y);
	return getVideoColor(at);
}

void main() {
	ivec2 id = ivec2(gl_GlobalInvocationID.xy);
	if (id.x >= int(uResX) || id.y >= int(uResY)) return;
	vec2 uv = (vec2(id) + 0.5) / vec2(uResX, uResY);
	imageStore(outputImage, id, effect(uv));
}
