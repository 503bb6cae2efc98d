import type { PixelLayout } from "./videoTexture.ts";

/** What happens to a picture's colours on the way to the target. */
export type ColorStep = "lut" | "matrix" | "chromaKey";

const readers: Record<PixelLayout, string> = {
	rgba: `
uniform sampler2D uPlane0;
vec4 picture(vec2 at) { return texture(uPlane0, at); }`,
	i420: `
uniform sampler2D uPlane0;
uniform sampler2D uPlane1;
uniform sampler2D uPlane2;
uniform mat3 uColorMatrix;
uniform vec3 uColorOffset;
vec4 picture(vec2 at) {
	vec3 yuv = vec3(texture(uPlane0, at).r, texture(uPlane1, at).r, texture(uPlane2, at).r);
	return vec4(clamp(uColorMatrix * (yuv - uColorOffset), 0.0, 1.0), 1.0);
}`,
	nv12: `
uniform sampler2D uPlane0;
uniform sampler2D uPlane1;
uniform mat3 uColorMatrix;
uniform vec3 uColorOffset;
vec4 picture(vec2 at) {
	vec3 yuv = vec3(texture(uPlane0, at).r, texture(uPlane1, at).rg);
	return vec4(clamp(uColorMatrix * (yuv - uColorOffset), 0.0, 1.0), 1.0);
}`,
};

const uniformsOf: Record<ColorStep, (i: number) => string> = {
	lut: (i) => `
uniform sampler3D uLut${i};
uniform vec2 uLutTexels${i};
uniform float uLutIntensity${i};`,
	matrix: (i) => `
uniform mat3 uMatrix${i};
uniform vec3 uOffset${i};`,
	chromaKey: () => "",
};

const codeOf: Record<ColorStep, (i: number) => string> = {
	// Tables are read from the middle of their first cell to the middle of the last.
	lut: (i) => `
	color.rgb = mix(color.rgb, texture(uLut${i}, color.rgb * uLutTexels${i}.x + uLutTexels${i}.y).rgb, uLutIntensity${i});`,
	matrix: (i) => `
	color.rgb = clamp(uMatrix${i} * color.rgb + uOffset${i}, 0.0, 1.0);`,
	chromaKey: () => `
	color.a *= smoothstep(0.3, 0.45, distance(color.rgb, vec3(0.0, 1.0, 0.0)));`,
};

/**
 * Draws a picture of the given layout, its colours changed in steps. Pictures keep
 * their colours multiplied by their opacity; the steps see them without.
 */
export function pictureShader(
	layout: PixelLayout,
	colorSteps: readonly ColorStep[],
	softEdges: boolean,
): string {
	const seeThrough = layout === "rgba" && colorSteps.length > 0;
	return `#version 300 es
precision highp float;
precision highp sampler3D;
in highp vec2 vSource;
in highp vec2 vCell;
uniform float uOpacity;
out vec4 outColor;
${readers[layout]}
${colorSteps.map((step, i) => uniformsOf[step](i)).join("")}
void main() {
	vec4 color = picture(vSource);
	${seeThrough ? "color.rgb /= max(color.a, 0.001);" : ""}
	${colorSteps.map((step, i) => codeOf[step](i)).join("")}
	float opacity = uOpacity;
	${
		softEdges
			? `vec2 edge = min(vCell, 1.0 - vCell) / fwidth(vCell);
	opacity *= clamp(min(edge.x, edge.y) + 0.5, 0.0, 1.0);`
			: ""
	}
	${colorSteps.length > 0 ? "color.rgb *= color.a;" : ""}
	outColor = color * opacity;
}`;
}
