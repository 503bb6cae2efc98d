#version 310 es
// Bands of the picture jump sideways and their colours part, in bursts.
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
	float beat = floor(uTime * 12.0);
	float burst = step(0.45, random(vec2(floor(uTime * 2.5), 3.0)));
	float band = floor(uv.y * (8.0 + 16.0 * random(vec2(beat, 1.0))));
	float jump = (random(vec2(band, beat)) - 0.5) * step(0.6, random(vec2(beat, band)));
	float shift = jump * 0.12 * burst * uIntensity;
	float parting = (0.004 + 0.012 * burst) * uIntensity;
	vec4 color = getVideoColor(vec2(uv.x + shift, uv.y));
	float red = getVideoColor(vec2(uv.x + shift + parting, uv.y)).r;
	float blue = getVideoColor(vec2(uv.x + shift - parting, uv.y)).b;
	return vec4(red, color.g, blue, color.a);
}

void main() {
	ivec2 id = ivec2(gl_GlobalInvocationID.xy);
	if (id.x >= int(uResX) || id.y >= int(uResY)) return;
	vec2 uv = (vec2(id) + 0.5) / vec2(uResX, uResY);
	imageStore(outputImage, id, effect(uv));
}
