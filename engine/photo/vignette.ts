import type { Pass } from "../render/framePlan.ts";

const source = `
vec4 effect(vec2 uv) {
	vec4 color = getVideoColor(uv);
	// 1 in the corners, whatever the photo's shape.
	float edge = smoothstep(0.4, 1.1, length(uv - 0.5) * 1.4142);
	float dark = 0.9 * edge * max(uIntensity, 0.0);
	float light = 0.8 * edge * max(-uIntensity, 0.0);
	return vec4(mix(color.rgb * (1.0 - dark), vec3(color.a), light), color.a);
}`;

/** Darkens a photo towards its corners, or lightens it: from 1 to -1. */
export const vignette = (intensity: number): Pass => ({
	kind: "kernel",
	source,
	intensity,
	time: 0,
	seconds: 0,
	length: 1,
});
