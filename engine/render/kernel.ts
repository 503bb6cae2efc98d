import { kernelTools } from "./kernelTools.ts";
import { studyTools } from "./studies.ts";

/**
 * What a kernel draws on: the whole picture, a piece of a larger one that it still sees whole,
 * or a canvas that it covers, so that nothing of what is below matters.
 */
type KernelCanvas = "whole" | "piece" | "covered";

/**
 * Effects, animations and transitions are written as compute kernels that read whole
 * images and store one pixel. Browsers have no compute shaders, so the same text is
 * compiled as a fragment shader that runs once for each pixel.
 *
 * Kernels count rows from the bottom, as WebGL does, so nothing is flipped here;
 * pictures are turned over once, where they enter (see placement.ts).
 */
export function fragmentFromKernel(
	kernel: string,
	canvas: KernelCanvas = "whole",
): string {
	const body = (isWhole(kernel) ? kernel : aroundFunction(kernel, canvas))
		.replace(/^\s*#version.*$/m, "")
		.replace(/^\s*#extension.*$/gm, "")
		.replace(/layout\s*\([^)]*local_size[^)]*\)\s*in\s*;/g, "")
		// Images become textures; the one that is written becomes the pixel itself.
		.replace(imageDeclaration, (_, qualifiers: string, name: string) =>
			/\bwriteonly\b/.test(qualifiers)
				? ""
				: `uniform highp sampler2D ${name};`,
		)
		.replace(/layout\s*\([^)]*\)\s*(?=uniform\b)/g, "")
		// Kernels can only read whole pixels; shaders also what lies between them.
		.replace(
			/vec4\s+getVideoColor\s*\(\s*vec2\s+(\w+)\s*\)\s*\{[^}]*\}/,
			"vec4 getVideoColor(vec2 $1) { return texture(inputImage, $1); }",
		)
		.replace(/\bgl_GlobalInvocationID\b/g, "kernelId")
		.replace(/\bimageSize\s*\(\s*outputImage\s*\)/g, "ivec2(uResX, uResY)")
		.replace(/\bimageSize\s*\(\s*(\w+)\s*\)/g, "textureSize($1, 0)")
		.replace(/\bimageLoad\s*\(/g, "kernelLoad(")
		.replace(/\bimageStore\s*\(\s*\w+\s*,/g, "kernelStore(");
	return `#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp sampler3D;
out vec4 kernelPixel;
#define kernelId uvec3(gl_FragCoord.xy, 0u)
vec4 kernelLoad(sampler2D image, ivec2 at) {
	ivec2 size = textureSize(image, 0);
	bool inside = all(greaterThanEqual(at, ivec2(0))) && all(lessThan(at, size));
	return inside ? texelFetch(image, at, 0) : vec4(0.0);
}
void kernelStore(ivec2 at, vec4 color) {
	if (at == ivec2(gl_FragCoord.xy)) kernelPixel = clamp(color, 0.0, 1.0);
}
${body}`;
}

const isWhole = (kernel: string) => /\bvoid\s+main\s*\(/.test(kernel);

/**
 * Effects can also come as a function `effect(vec2 uv)` and animations as `animate(vec2
 * uv)`. Both read `getVideoColor(uv)`, `getSoftColor(uv)` for the picture out of focus, and
 * what `studies.ts` offers to those who draw.
 * Overlays have room around them to move in; their own picture takes up `uShare` of it.
 */
const aroundFunction = (kernel: string, canvas: KernelCanvas) => `
uniform highp sampler2D inputImage;
uniform highp sampler2D softImage;
uniform float uTime;
uniform float uSeconds;
uniform float uLength;
uniform float uResX;
uniform float uResY;
uniform float uIntensity;
uniform float uShare;
#define time uTime
${kernelTools}
${canvas === "piece" ? readPiece : "vec4 getVideoColor(vec2 uv) { return texture(inputImage, uv); }"}
vec4 getSoftColor(vec2 uv) { return texture(softImage, uv); }
${studyTools}
${canvas === "covered" ? styledAlone : styledOver}
vec4 getMovedColor(vec2 uv) { return getVideoColor(uv) * isInside(uv); }
// What only trembles or sways shows no gaps at the edges of the canvas.
vec4 getHeldColor(vec2 uv) { return uShare < 1.0 ? getMovedColor(uv) : getVideoColor(mirrored(uv)); }
// Clips come in over the edge of the canvas, overlays out of nothing.
float arrival() { return uShare < 1.0 ? smoothstep(0.0, 0.35, time) : 1.0; }
${kernel}
${canvas === "covered" ? drawAlone : drawOver(kernel, canvas)}`;

/** Without a graphics card, a pixel costs what is asked for it, needed or not. */
const drawAlone = `
in highp vec2 vCell;
void main() { kernelPixel = effect(vCell); }`;

const drawOver = (kernel: string, canvas: KernelCanvas) => `
void main() {
	vec2 uv = ${canvas === "piece" ? "(gl_FragCoord.xy + uFrom)" : "gl_FragCoord.xy"} / vec2(uResX, uResY);
	vec4 color = ${/\beffect\s*\(\s*vec2/.test(kernel) ? "effect" : "animate"}(uv);
	// What moves over the end of its room fades instead of being cut off.
	vec2 edge = (0.5 - abs(uv - 0.5)) * 20.0;
	if (uShare < 1.0) color *= clamp(min(edge.x, edge.y), 0.0, 1.0);
	kernelPixel = vec4(clamp(color.rgb, 0.0, color.a), color.a);
}`;

const styledAlone = `
vec4 styled(vec2 uv, vec3 drawn) { return vec4(drawn, 1.0); }`;

/** What a style has drawn, as much of it as is wanted. */
const styledOver = `
vec4 styled(vec2 uv, vec3 drawn) {
	vec4 color = getVideoColor(uv);
	return vec4(mix(color.rgb, drawn * color.a, uIntensity), color.a);
}`;

/** What lies outside of the piece is seen in a smaller copy of the whole picture. */
const readPiece = `
uniform highp sampler2D overview;
uniform vec2 uFrom;
vec4 getVideoColor(in vec2 uv) {
	vec2 size = vec2(uResX, uResY);
	vec2 place = clamp(uv * size, vec2(0.5), size - 0.5);
	vec2 at = (place - uFrom) / vec2(textureSize(inputImage, 0));
	bool isInPiece = at == clamp(at, 0.0, 1.0);
	return isInPiece ? textureLod(inputImage, at, 0.0) : textureLod(overview, uv, 0.0);
}`;

/** Whether a shader looks at the picture out of focus. */
export const needsSoftPicture = (kernel: string): boolean =>
	/\bgetSoftColor\s*\(/.test(kernel);

const imageDeclaration =
	/(?:layout\s*\([^)]*\)\s*)?((?:\b(?:uniform|readonly|writeonly|restrict|coherent|volatile|highp|mediump|lowp)\s+)+)image2D\s+(\w+)\s*;/g;

/**
 * Transitions come as whole kernels, or as a function `transition(vec2 uv)` that reads
 * `getFromColor(uv)` and `getToColor(uv)` at a `progress` from 0 to 1.
 */
export function fragmentFromTransition(kernel: string): string {
	if (isWhole(kernel)) return fragmentFromKernel(kernel);
	return fragmentFromKernel(`
uniform highp sampler2D fromImage;
uniform highp sampler2D toImage;
uniform float uProgress;
uniform float uResX;
uniform float uResY;
#define progress uProgress
#define ratio (uResX / uResY)
${kernelTools}
vec4 getFromColor(vec2 uv) { return texture(fromImage, uv); }
vec4 getToColor(vec2 uv) { return texture(toImage, uv); }
${kernel}
void main() {
	kernelPixel = transition(gl_FragCoord.xy / vec2(uResX, uResY));
}`);
}

/** For a transition whose own shader is missing or broken. */
export const crossFade = `
vec4 transition(vec2 uv) {
	return mix(getFromColor(uv), getToColor(uv), progress);
}`;
