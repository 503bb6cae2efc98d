#version 310 es
// The picture beats like a heart, with a short bloom on each beat.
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
	float beat = exp(-5.0 * fract(uTime * 2.0)) * uIntensity;
	vec2 from = (uv - 0.5) / (1.0 + 0.08 * beat);
	vec4 color = getVideoColor(from + 0.5);
	vec3 glow = vec3(0.0);
	for (int i = 1; i <= 6; i++) glow += getVideoColor(from * (1.0 - 0.018 * float(i) * beat) + 0.5).rgb;
	return vec4(clamp(mix(color.rgb, glow / 6.0, 0.6 * beat) * (1.0 + 0.25 * beat), 0.0, 1.0), color.a);
}

void main() {
	ivec2 id = ivec2(gl_GlobalInvocationID.xy);
	if (id.x >= int(uResX) || id.y >= int(uResY)) return;
	vec2 uv = (vec2(id) + 0.5) / vec2(uResX, uResY);
	imageStore(outputImage, id, effect(uv));
}
