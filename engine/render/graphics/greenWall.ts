import type { Brush } from "./brush.ts";
import type { GlProgram } from "./glProgram.ts";
import { pictureReader, setPicture } from "./pictureShader.ts";
import type { Drawable } from "./pictureTexture.ts";
import type { Target } from "./target.ts";

/** Walls are lit unevenly, but softly: so few pixels across tell how. */
const wallPixelsAcross = 64;

/**
 * What the green wall behind a person would look like without the person, as a small
 * picture of the same shape. Its colours fill the places where no wall is seen, too; its
 * opacity tells where some is seen nearby. Whoever takes it gives it back to `brush.targets`.
 */
export function greenWall(picture: Drawable, brush: Brush): Target {
	const { targets } = brush;
	const draw = (
		shader: string,
		width: number,
		height: number,
		give: (program: GlProgram) => void,
	): Target => {
		const target = targets.take(width, height);
		const program = brush.program(shader)?.use();
		brush.drawOn(target, false);
		if (program) give(program);
		program?.set("uSize", width, height).drawQuad();
		return target;
	};
	const isTurned = picture.rotation % 180 !== 0;
	const width = isTurned ? picture.height : picture.width;
	const height = isTurned ? picture.width : picture.height;
	const scale = wallPixelsAcross / Math.max(width, height);
	let wall = draw(
		seenShader(picture.layout),
		Math.ceil(width * scale),
		Math.ceil(height * scale),
		(program) => setPicture(program, picture, [], 1),
	);
	// What no cell knows comes from larger and larger cells around it.
	const finer: Target[] = [];
	while (wall.width > 1 || wall.height > 1) {
		const fine = wall;
		finer.unshift(fine);
		wall = draw(
			smallerShader,
			Math.ceil(fine.width / 2),
			Math.ceil(fine.height / 2),
			(program) => program.setTexture("uFine", 0, fine.texture),
		);
	}
	for (const fine of finer) {
		const coarse = wall;
		wall = draw(filledShader, fine.width, fine.height, (program) =>
			program
				.setTexture("uFine", 0, fine.texture)
				.setTexture("uCoarse", 1, coarse.texture)
				.set("uIsLast", fine === finer.at(-1) ? 1 : 0),
		);
		targets.give(fine);
		targets.give(coarse);
	}
	return wall;
}

const head = `#version 300 es
precision highp float;
in highp vec2 vCell;
uniform vec2 uSize;
out vec4 outColor;`;

/**
 * The mean colour of the wall in each cell, and how much of the cell it fills. The
 * greenest pixels count most: the others are already mixed with what stands before it.
 */
const seenShader = (layout: Drawable["layout"]) => `${head}
${pictureReader(layout)}
void main() {
	vec4 sum = vec4(0.0);
	float seen = 0.0;
	for (int y = 0; y < 8; y++) for (int x = 0; x < 8; x++) {
		vec2 at = vCell + ((vec2(x, y) + 0.5) / 8.0 - 0.5) / uSize;
		vec3 color = picture(at).rgb;
		float green = color.g - max(color.r, color.b);
		float isWall = smoothstep(0.18, 0.32, green / (color.g + 0.02)) * smoothstep(0.05, 0.1, green);
		float weight = isWall * green * green;
		sum += vec4(color, 1.0) * weight;
		seen += isWall;
	}
	// Single green spots belong to something else.
	outColor = vec4(sum.rgb / max(sum.a, 1e-6), smoothstep(0.2, 0.5, seen / 64.0));
}`;

const smallerShader = `${head}
uniform sampler2D uFine;
void main() {
	vec4 sum = vec4(0.0);
	for (int y = -1; y < 3; y++) for (int x = -1; x < 3; x++) {
		ivec2 at = ivec2(gl_FragCoord.xy) * 2 + ivec2(x, y);
		vec4 fine = texelFetch(uFine, clamp(at, ivec2(0), textureSize(uFine, 0) - 1), 0);
		sum += vec4(fine.rgb * fine.a, fine.a);
	}
	outColor = vec4(sum.rgb / max(sum.a, 1e-6), min(1.0, sum.a / 4.0));
}`;

const filledShader = `${head}
uniform sampler2D uFine;
uniform sampler2D uCoarse;
uniform float uIsLast;
void main() {
	vec4 fine = texture(uFine, vCell);
	vec4 coarse = texture(uCoarse, vCell);
	float known = smoothstep(0.0, 0.6, fine.a);
	outColor = vec4(mix(coarse.rgb, fine.rgb, known), max(known, coarse.a * uIsLast));
}`;
