#version 310 es
// Old film: grain, scratches, a little flicker and dark corners.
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
	float frame = floor(uTime * 18.0);
	vec4 color = getVideoColor(uv + (random(vec2(frame, 2.0)) - 0.5) * vec2(0.0, 0.004) * uIntensity);
	float grain = random(floor(uv * vec2(uResX, uResY) * 720.0 / uResY) + frame) - 0.5;
	float flicker = 1.0 + (random(vec2(frame, 5.0)) - 0.5) * 0.08;
	float line = random(vec2(frame, 7.0));
	float scratch = smoothstep(0.0015, 0.0, abs(uv.x - line)) * step(0.7, random(vec2(frame, 9.0)));
	float corner = 1.0 - 0.7 * smoothstep(0.4, 1.0, length(uv - 0.5));
	float luma = dot(color.rgb, vec3(0.2126, 0.7152, 0.0722));
	vec3 film = mix(color.rgb, luma * vec3(1.06, 0.98, 0.82), 0.55) * flicker * corner + grain * 0.1 + scratch * 0.25;
	return vec4(mix(color.rgb, clamp(film, 0.0, 1.0) * color.a, uIntensity), color.a);
}

void main() {
	ivec2 id = ivec2(gl_GlobalInvocationID.xy);
	if (id.x >= int(uResX) || id.y >= int(uResY)) return;
	vec2 uv = (vec2(id) + 0.5) / vec2(uResX, uResY);
	imageStore(outputImage, id, effect(uv));
}
