#version 310 es
// Warm light drifts over the picture as through a gap in a camera.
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
	vec4 color = getVideoColor(uv);
	float ratio = uResX / uResY;
	vec2 at = vec2(uv.x * ratio, uv.y);
	vec2 first = vec2((0.1 + 0.25 * sin(uTime * 0.7)) * ratio, 0.75 + 0.2 * cos(uTime * 0.5));
	vec2 second = vec2((0.95 + 0.2 * cos(uTime * 0.6)) * ratio, 0.25 + 0.25 * sin(uTime * 0.8));
	vec3 light = vec3(1.0, 0.45, 0.12) * exp(-3.5 * dot(at - first, at - first));
	light += vec3(1.0, 0.25, 0.35) * exp(-4.5 * dot(at - second, at - second));
	light *= (0.65 + 0.15 * sin(uTime * 2.3)) * uIntensity * color.a;
	return vec4(1.0 - (1.0 - color.rgb) * (1.0 - min(light, 1.0)), color.a);
}

void main() {
	ivec2 id = ivec2(gl_GlobalInvocationID.xy);
	if (id.x >= int(uResX) || id.y >= int(uResY)) return;
	vec2 uv = (vec2(id) + 0.5) / vec2(uResX, uResY);
	imageStore(outputImage, id, effect(uv));
}
