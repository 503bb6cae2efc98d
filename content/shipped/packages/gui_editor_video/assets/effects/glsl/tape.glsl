#version 310 es
// A video tape: wobbling lines, soft colours and noise that rolls through.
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
	float row = floor(uv.y * 240.0);
	float wobble = (sin(row * 0.35 + uTime * 9.0) * 0.0012 + (random(vec2(row, floor(uTime * 20.0))) - 0.5) * 0.0016) * uIntensity;
	float roll = fract(uv.y + uTime * 0.22);
	float tear = smoothstep(0.06, 0.0, roll) * uIntensity;
	vec2 at = vec2(uv.x + wobble + tear * 0.03 * (random(vec2(row, uTime)) - 0.2), uv.y);
	vec4 color = getVideoColor(at);
	vec3 spread = (getVideoColor(at + vec2(0.006, 0.0)).rgb + getVideoColor(at - vec2(0.006, 0.0)).rgb) * 0.5;
	float luma = dot(color.rgb, vec3(0.2126, 0.7152, 0.0722));
	float spreadLuma = dot(spread, vec3(0.2126, 0.7152, 0.0722));
	vec3 tape = luma + (spread - spreadLuma) * 1.15;
	tape *= 0.94 + 0.06 * sin(uv.y * 240.0 * 6.2832);
	tape += tear * random(vec2(uv.x * 300.0, row + uTime)) * 0.5;
	return vec4(mix(color.rgb, clamp(tape, 0.0, 1.0) * color.a, uIntensity), color.a);
}

void main() {
	ivec2 id = ivec2(gl_GlobalInvocationID.xy);
	if (id.x >= int(uResX) || id.y >= int(uResY)) return;
	vec2 uv = (vec2(id) + 0.5) / vec2(uResX, uResY);
	imageStore(outputImage, id, effect(uv));
}
