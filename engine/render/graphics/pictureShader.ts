import type { Matrix } from "../matrix.ts";
import type { GlProgram } from "./glProgram.ts";
import type { Drawable, PixelLayout } from "./pictureTexture.ts";

/** What happens to a picture's colours on their way to the target. */
export type ColorStep =
	| { kind: "lut"; texture: WebGLTexture; size: number; intensity: number }
	| { kind: "matrix"; matrix: Matrix; offset: readonly number[] }
	| { kind: "chromaKey"; wall: WebGLTexture };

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

/** Declares `picture(at)`, the colour of a picture at a place between 0 and 1. */
export const pictureReader = (layout: PixelLayout): string => readers[layout];

const uniformsOf: Record<ColorStep["kind"], (i: number) => string> = {
	lut: (i) => `
uniform sampler3D uLut${i};
uniform float uLutSize${i};
uniform float uLutIntensity${i};`,
	matrix: (i) => `
uniform mat3 uMatrix${i};
uniform vec3 uOffset${i};`,
	chromaKey: (i) => `
uniform sampler2D uWall${i};
float greenOf(vec3 color) { return color.g - max(color.r, color.b); }`,
};

const codeOf: Record<ColorStep["kind"], (i: number) => string> = {
	// Black lies in the middle of the table's first cell, white in that of its last.
	lut: (i) => `
	color.rgb = mix(
		color.rgb,
		texture(uLut${i}, (color.rgb * (uLutSize${i} - 1.0) + 0.5) / uLutSize${i}).rgb,
		uLutIntensity${i});`,
	matrix: (i) => `
	color.rgb = clamp(uMatrix${i} * color.rgb + uOffset${i}, 0.0, 1.0);`,
	// Hair lets a part of the wall shine through: it loses just the light of that part, and
	// keeps no green edge. What stands in the wall's light loses its green shine.
	chromaKey: (i) => `
	vec4 wall = texture(uWall${i}, vSource);
	float wallGreen = max(greenOf(wall.rgb), 0.01);
	float green = 0.0;
	vec2 pixel = 0.5 / vec2(textureSize(uPlane0, 0));
	for (int x = -1; x < 2; x += 2) for (int y = -1; y < 2; y += 2)
		green += 0.25 * greenOf(picture(vSource + pixel * vec2(x, y)).rgb);
	// Where the wall is dark, its grain counts for more.
	float grain = clamp(0.035 / wallGreen, 0.06, 0.3);
	float through = clamp(green / wallGreen, 0.0, 1.0) * wall.a;
	float kept = clamp((1.0 - 1.4 * grain - through) / (1.0 - 3.0 * grain), 0.0, 1.0);
	through *= smoothstep(0.5 * grain, 1.5 * grain, through);
	color.rgb = max(color.rgb - through * wall.rgb, 0.0) / max(1.0 - through, 0.1);
	float most = mix(max(color.r, color.b), 0.5 * (color.r + color.b), min(1.0, 2.0 * through));
	color.g = min(color.g, most);
	color = vec4(min(color.rgb, 1.0), color.a * kept);`,
};

/**
 * Draws a picture, its colours changed in steps. Pictures keep their colours multiplied
 * by their opacity; the steps see them without.
 */
export function pictureShader(
	layout: PixelLayout,
	steps: readonly ColorStep[],
	softEdges: boolean,
): string {
	const unmultiply = layout === "rgba" && steps.length > 0;
	return `#version 300 es
precision highp float;
precision highp sampler3D;
in highp vec2 vSource;
in highp vec2 vCell;
uniform float uOpacity;
out vec4 outColor;
${readers[layout]}
${steps.map(({ kind }, i) => uniformsOf[kind](i)).join("")}
void main() {
	vec4 color = picture(vSource);
	${unmultiply ? "color.rgb /= max(color.a, 0.001);" : ""}
	${steps.map(({ kind }, i) => codeOf[kind](i)).join("")}
	${steps.length > 0 ? "color.rgb *= color.a;" : ""}
	float opacity = uOpacity;
	${softEdges ? softenEdges : ""}
	outColor = color * opacity;
}`;
}

const softenEdges = `
	vec2 edge = min(vCell, 1.0 - vCell) / fwidth(vCell);
	opacity *= clamp(min(edge.x, edge.y) + 0.5, 0.0, 1.0);`;

/** Hands a picture and the values of its steps to the program made for them. */
export function setPicture(
	program: GlProgram,
	picture: Drawable,
	steps: readonly ColorStep[],
	opacity: number,
): void {
	let unit = 0;
	for (const [i, texture] of picture.textures.entries())
		program.setTexture(`uPlane${i}`, unit++, texture);
	if (picture.colors)
		program
			.set("uColorMatrix", ...picture.colors.matrix)
			.set("uColorOffset", ...picture.colors.offset);
	for (const [i, step] of steps.entries()) {
		if (step.kind === "lut")
			program
				.setTexture(`uLut${i}`, unit++, step.texture, "3d")
				.set(`uLutSize${i}`, step.size)
				.set(`uLutIntensity${i}`, step.intensity);
		else if (step.kind === "matrix")
			program
				.set(`uMatrix${i}`, ...step.matrix)
				.set(`uOffset${i}`, ...step.offset);
		else program.setTexture(`uWall${i}`, unit++, step.wall);
	}
	program.set("uOpacity", opacity);
}
