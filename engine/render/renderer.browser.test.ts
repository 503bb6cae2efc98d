/*
 * Draws small projects with a real Renderer in the browser and reads back the pixels. The helpers
 * make pictures, lookup tables and shaders; draw plans a moment with planFrame, renders it and
 * returns a function that tells the colour at a place. Renderers come in two modes: with an
 * onLoaded callback they behave as on screen and leave out broken looks, without one they behave
 * as for a film and reject. Later tests capture frames for the encoder and draw those again, so
 * that both ways can be compared by the same means.
 */
import { afterEach, describe, expect, test, vi } from "vitest";
import type { Picture } from "../media/media.ts";
import type { EngineProject } from "../project/engineProject.ts";
import { LookError } from "./lookError.ts";
import { planFrame } from "./plan/planFrame.ts";
import { Renderer } from "./renderer.ts";
import { pictureOf, quartersFrame } from "./testPictures.ts";
import { testBox, testClip, testProject, testTrack } from "./testProject.ts";
import { hasOutputColors } from "./yuvColors.ts";

/**
 * Channels run from 0 to 255 for pixels, but from 0 to 1 where stepLut uses the same type for the
 * entries of a table.
 */
type Rgb = [number, number, number];
const red: Rgb = [255, 0, 0];
const green: Rgb = [0, 255, 0];
const blue: Rgb = [0, 0, 255];
const white: Rgb = [255, 255, 255];
const black: Rgb = [0, 0, 0];
const orange: Rgb = [240, 140, 20];

/**
 * The four colours of quartersFrame go to the upper left, upper right, lower left and lower right,
 * as the first test below confirms.
 */
const plain = (color: Rgb) =>
	pictureOf(quartersFrame([color, color, color, color]));
const quarters = () => pictureOf(quartersFrame([red, green, blue, white]));

const renderers: Renderer[] = [];
afterEach(() => {
	// splice empties the list while it hands out the renderers, so none is closed again after the
	// next test.
	for (const renderer of renderers.splice(0)) renderer.close();
});

/**
 * No file can be opened here, so fonts fail to load unless a test builds its own renderer. Leaving
 * out onLoaded selects the strict mode in which a broken look makes draw reject.
 */
function createRenderer(onLoaded?: () => void): Renderer {
	const openFile = async () => {
		throw new Error("No such file");
	};
	const renderer = new Renderer(
		new OffscreenCanvas(64, 64),
		openFile,
		onLoaded,
	);
	renderers.push(renderer);
	return renderer;
}

/** Draws a moment on screen; the answer tells the colour at a place of the canvas. */
async function draw(
	project: EngineProject,
	timeSec: number,
	pictures: Record<string, Picture>,
	renderer = createRenderer(() => {}),
): Promise<(x: number, y: number) => Rgb> {
	await renderer.draw(
		planFrame(project, timeSec),
		new Map(Object.entries(pictures)),
	);
	// A 2D canvas makes the pixels readable whatever context the renderer uses. They are copied
	// before the function returns, so a later draw with the same renderer does not change earlier
	// answers. From a larger canvas this takes the upper left 64 by 64 pixels.
	const context = new OffscreenCanvas(64, 64).getContext("2d");
	context?.drawImage(renderer.canvas, 0, 0);
	const pixels = context?.getImageData(0, 0, 64, 64).data;
	return (x, y) => {
		// Places are shares of the width and height and must stay below 1. For (0.5, 0.2) this is
		// row 12, column 32, so the bytes start at (12 * 64 + 32) * 4 = 3200. Alpha is left out.
		const start = (Math.floor(y * 64) * 64 + Math.floor(x * 64)) * 4;
		return Array.from(pixels?.slice(start, start + 3) ?? []) as Rgb;
	};
}

/**
 * The tolerance holds for each channel by itself. It leaves room for rounding, as the colours pass
 * through YUV frames and 8-bit pixels.
 */
function expectColor(color: Rgb, expected: Rgb, tolerance = 3): void {
	for (const [i, value] of color.entries())
		expect(
			Math.abs(value - (expected[i] as number)),
			`${color} is not ${expected}`,
		).toBeLessThanOrEqual(tolerance);
}

/**
 * Builds a table in which red changes fastest, then green, then blue; another nesting of the loops
 * would swap the channels. A size of 17 gives 17 * 17 * 17 * 3 = 14739 numbers. The size must be
 * at least 2, since the steps are divided by size - 1.
 */
const stepLut = (size: number, change: (color: Rgb) => Rgb) => {
	const data: number[] = [];
	const last = size - 1;
	for (let b = 0; b < size; b++)
		for (let g = 0; g < size; g++)
			for (let r = 0; r < size; r++)
				data.push(...change([r / last, g / last, b / last]));
	return {
		...testTrack("filter"),
		type: "filter",
		lutSize: size,
		lutData: data,
	};
};

/**
 * The body goes at the end of main, where it finds the pixel as color and has to store the result
 * itself. Work groups are 16 pixels wide, so on sizes that 16 does not divide they reach past the
 * edge; the check on id returns early there.
 */
const kernel = (body: string) => `#version 310 es
layout(local_size_x = 16, local_size_y = 16) in;
layout(rgba8, binding = 0) readonly uniform highp image2D inputImage;
layout(rgba8, binding = 1) writeonly uniform highp image2D outputImage;
uniform float uTime;
uniform float uResX;
uniform float uResY;
uniform float uIntensity;
void main() {
	ivec2 id = ivec2(gl_GlobalInvocationID.xy);
	if (id.x >= int(uResX) || id.y >= int(uResY)) return;
	vec4 color = imageLoad(inputImage, id);
	${body}
}`;
/**
 * It has no phase, so planPasses makes it a pass over the whole main picture.
 */
const effect = (body: string) => ({
	...testTrack("effect"),
	type: "dynamic",
	shaderSource: kernel(body),
});

test("a picture keeps its colours and its corners", async () => {
	const at = await draw(testProject(), 0, { a: quarters() });
	expectColor(at(0.2, 0.2), red);
	expectColor(at(0.8, 0.2), green);
	expectColor(at(0.2, 0.8), blue);
	expectColor(at(0.8, 0.8), white);
});

test("a picture that was filmed sideways stands upright", async () => {
	// A quarter turn clockwise brings the lower left blue to the upper left, the red to the upper
	// right and the green to the lower right.
	const picture = pictureOf(quartersFrame([red, green, blue, white]), {
		rotation: 90,
	});
	const at = await draw(testProject(), 0, { a: picture });
	expectColor(at(0.2, 0.2), blue);
	expectColor(at(0.8, 0.2), red);
	expectColor(at(0.8, 0.8), green);
});

test("HDR videos show paper as white as others do, and shades in what is brighter", async () => {
	const grey = (share: number): Rgb => [255 * share, 255 * share, 255 * share];
	// Paper has three quarters of the signal, which then is as bright as the other's white.
	const shades = quartersFrame([grey(0.5), grey(0.75), grey(0.87), white]);
	// The grey frame's bytes are taken over unchanged and only labelled anew as HLG, so a
	// difference in the result comes from how the renderer reads the signal.
	const bytes = new Uint8Array(shades.allocationSize());
	await shades.copyTo(bytes);
	shades.close();
	const frame = new VideoFrame(bytes, {
		format: "I420",
		codedWidth: 64,
		codedHeight: 64,
		timestamp: 0,
		// The types of WebCodecs leave out what only HDR uses.
		colorSpace: {
			matrix: "bt2020-ncl",
			primaries: "bt2020",
			transfer: "hlg",
			fullRange: false,
		} as unknown as VideoColorSpaceInit,
	});
	const at = await draw(testProject(), 0, { a: pictureOf(frame) });
	const places = [at(0.2, 0.2), at(0.8, 0.2), at(0.2, 0.8), at(0.8, 0.8)];
	// The shades are grey, so the red channel stands for all three.
	const [dim, paper, bright, brightest] = places.map(([red]) => red) as [
		number,
		number,
		number,
		number,
	];
	expectColor([dim, dim, dim], [136, 136, 136], 6);
	// Paper has to come out nearly white and still leave room above it: with these bounds the two
	// brighter shades lie above 237 and 239, so they stay distinct instead of merging into one
	// white.
	expect(paper).toBeGreaterThan(232);
	expect(bright).toBeGreaterThan(paper + 5);
	expect(brightest).toBeGreaterThan(bright + 2);
});

test("a film with the colours of new screens has one look, drawn or not", async () => {
	// An I420 frame of 64 by 64 has 4096 bytes of brightness, then twice 1024 bytes of colour at
	// half the width and height. The fills below therefore start at 4096 and at 5120.
	const bytes = new Uint8Array(64 * 64 * 1.5).fill(90);
	bytes.fill(100, 64 * 64).fill(210, 64 * 64 * 1.25);
	const frameOf = (primaries: string) =>
		new VideoFrame(bytes, {
			format: "I420",
			codedWidth: 64,
			codedHeight: 64,
			timestamp: 0,
			// The types of WebCodecs leave these out.
			colorSpace: {
				...{ matrix: "bt709", transfer: "bt709", fullRange: false },
				primaries,
			} as unknown as VideoColorSpaceInit,
		});
	const colorOf = async (frame: VideoFrame) =>
		(await draw(testProject(), 0, { a: pictureOf(frame) }))(0.5, 0.5);
	// A stronger red than common screens have.
	expectColor(await colorOf(frameOf("smpte432")), [254, 0, 0]);
	// The same bytes mean a paler red under the common primaries, so the two results must differ
	// although the frames differ in nothing but their label.
	expectColor(await colorOf(frameOf("bt709")), [233, 49, 30]);
	const frames = [frameOf("smpte432"), frameOf("bt709")];
	// An encoder that gets it as it is would show other colours than beside a text.
	expect(frames.map(hasOutputColors)).toEqual([false, true]);
	for (const frame of frames) frame.close();
});

describe("filters", () => {
	test("a table that changes nothing leaves every colour as it is", async () => {
		const same = stepLut(17, (color) => color);
		const pictures = () => ({
			a: pictureOf(quartersFrame([orange, [9, 60, 130], black, white])),
		});
		// The comparison is with the drawn picture and not with the colours put in, so the
		// rounding of the YUV frame is in both and the tolerance can be tighter.
		const before = await draw(testProject(), 0, pictures());
		const after = await draw(testProject({ tracks: [same] }), 0, pictures());
		for (const x of [0.2, 0.8])
			for (const y of [0.2, 0.8]) expectColor(after(x, y), before(x, y), 2);
	});

	test("its strength leads from the picture to the table's colours", async () => {
		// With two steps per channel the table has nothing but the corners of the colour cube, and
		// everything between is interpolated.
		const inverse = stepLut(2, ([r, g, b]) => [1 - r, 1 - g, 1 - b]);
		const half = { ...inverse, intensity: 50 };
		const at = await draw(testProject({ tracks: [inverse] }), 0, {
			a: quarters(),
		});
		expectColor(at(0.2, 0.2), [0, 255, 255]);
		const atHalf = await draw(testProject({ tracks: [half] }), 0, {
			a: quarters(),
		});
		// Halfway from (255, 0, 0) to (0, 255, 255) is 127.5 in each channel.
		expectColor(atHalf(0.2, 0.2), [128, 128, 128]);
	});

	test("bars beside a clip stay black, and a damaged table is left out", async () => {
		// This table turns black into grey as well, so bars that stay black prove that the filter
		// did not touch them.
		const lighter = stepLut(2, () => [0.5, 0.5, 0.5]);
		// At 32 by 64 the picture fills the middle half of the square canvas, from 0.25 to 0.75,
		// so the place at 0.1 lies on a bar.
		const narrow = pictureOf(quartersFrame([red, red, red, red], 32, 64));
		const at = await draw(testProject({ tracks: [lighter] }), 0, { a: narrow });
		expectColor(at(0.1, 0.5), black);
		expectColor(at(0.5, 0.5), [128, 128, 128]);
		// A table of size 2 needs 2 * 2 * 2 * 3 = 24 numbers.
		const damaged = { ...lighter, lutData: [0, 0] };
		const still = await draw(testProject({ tracks: [damaged] }), 0, {
			a: narrow,
		});
		expectColor(still(0.5, 0.5), red);
	});
});

describe("effects", () => {
	test("see the picture with y upwards and change it", async () => {
		// The shader inverts rows in the upper half of its own count. As rows count from the
		// bottom, the cyan must appear at 0.2 from the top of the canvas.
		const upper = effect(
			"imageStore(outputImage, id, id.y * 2 >= int(uResY) ? vec4(1.0 - color.rgb, color.a) : color);",
		);
		const at = await draw(testProject({ tracks: [upper] }), 0, {
			a: plain(red),
		});
		expectColor(at(0.5, 0.2), [0, 255, 255]);
		expectColor(at(0.5, 0.8), red);
	});

	test("a broken one is left out on screen, and keeps a film from being saved", async () => {
		const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
		// The table behind the broken shader turns red into green, so the green below shows that
		// the passes after it still run.
		const tracks = [
			effect("this is no shader"),
			stepLut(2, ([r, g, b]) => [g, r, b]),
		];
		const at = await draw(testProject({ tracks }), 0, { a: plain(red) });
		expectColor(at(0.5, 0.5), green);
		expect(warn).toHaveBeenCalledOnce();
		warn.mockRestore();
		const text = { ...testTrack("t"), ...testBox, type: "text" };
		// One broken look of each kind: a shader that does not compile, a table with 3 of its 24
		// numbers and a text whose animation is not JSON.
		for (const broken of [
			effect("this is no shader"),
			{ ...testTrack("f"), type: "filter", lutSize: 2, lutData: [1, 1, 1] },
			{ ...text, overlayId: "t", lottieJsonContent: "no animation" },
		]) {
			// The renderer without a callback is what makes the same shader fail here that was
			// merely warned about above.
			const film = draw(
				testProject({ tracks: [broken] }),
				0,
				{ a: plain(red) },
				createRenderer(),
			);
			await expect(film).rejects.toThrow(LookError);
		}
	});

	test("blur spreads edges, and sharpening keeps even surfaces", async () => {
		const tune = (paramsJson: string) =>
			testProject({
				tracks: [{ ...testTrack("t_tune"), type: "tune", paramsJson }],
			});
		// Black fills the left half and white the right. The place at 0.49 is pixel 31, the last
		// black one before the edge, which has to brighten, while pixel 6 is too far away to
		// change.
		const half = () => ({
			a: pictureOf(quartersFrame([black, white, black, white])),
		});
		const blurred = await draw(tune('{"blur":100}'), 0, half());
		expect(blurred(0.49, 0.5)[0]).toBeGreaterThan(60);
		expectColor(blurred(0.1, 0.5), black);
		// An even surface has no edges to strengthen, so sharpening must not shift its colour.
		const sharp = await draw(tune('{"sharpness":100}'), 0, {
			a: plain(orange),
		});
		expectColor(sharp(0.5, 0.5), orange);
	});
});

describe("transitions", () => {
	// Clip b starts at 1 and the transition lasts a second, so a time of 1.5 means a progress of
	// 0.5.
	const project = (shaderSource: string, uniforms = {}) =>
		testProject({
			edl: {
				clips: [testClip("a"), testClip("b", { offsetSec: 1 })],
				transitions: [
					{
						shaderSource,
						durationSec: 1,
						fromClipIndex: 0,
						toClipIndex: 1,
						uniforms,
					},
				],
			},
		});
	const pictures = () => ({ a: plain(red), b: plain(blue) });
	// The incoming clip shows left of the progress. An unset uniform is 0 in GLSL, so if uEdge did
	// not arrive the wipe would never start and the later cases would stay red.
	const wipe = `uniform float uEdge;
		vec4 transition(vec2 uv) { return uv.x < progress * uEdge ? getToColor(uv) : getFromColor(uv); }`;

	test.each([
		["begins with the outgoing clip", 1, red, red],
		["passes through its shader", 1.5, blue, red],
		["ends with the incoming clip", 1.999, blue, blue],
	])("%s", async (_, timeSec, left, right) => {
		const at = await draw(project(wipe, { uEdge: 1 }), timeSec, pictures());
		expectColor(at(0.1, 0.5), left);
		expectColor(at(0.9, 0.5), right);
	});

	// An empty source and one that does not compile both fall back to a fade; halfway, red and
	// blue mix to (128, 0, 128).
	test.each(["", "vec4 transition(vec2 uv) { broken }"])(
		"without a working shader the clips fade",
		async (shaderSource) => {
			const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
			const at = await draw(project(shaderSource), 1.5, pictures());
			expectColor(at(0.5, 0.5), [128, 0, 128]);
			warn.mockRestore();
		},
	);
});

describe("overlays", () => {
	// With a media path and no resolved sticker, these lie among the videos and pictures, below
	// texts and resolved stickers.
	const overlay = (id: string, fields = {}) => ({
		...testTrack(id),
		...testBox,
		type: "sticker",
		overlayId: id,
		resolvedStickerPath: "",
		mediaOverlayPath: `/${id}`,
		...fields,
	});
	const video = {
		type: "video_overlay",
		speedFactor: 1,
		overlayTrimStartSec: 0,
	};

	test("lie over the filtered clip, one over the other, unfiltered themselves", async () => {
		// The table turns red into green. The clip is red and comes out green, while the film is
		// equally red and has to stay so, because passes do not reach overlays.
		const tracks = [
			stepLut(2, ([r, g, b]) => [b, r, g]),
			overlay("sticker", { resolvedStickerPath: "/s.png", posX: 0.5 }),
			overlay("film", video),
		];
		const at = await draw(testProject({ tracks }), 0, {
			a: plain(red),
			sticker: plain(white),
			film: plain(red),
		});
		expectColor(at(0.1, 0.1), green);
		expectColor(at(0.35, 0.5), red);
		// Sticker and film overlap here. The sticker wins although its track comes first, since
		// resolved stickers lie above media.
		expectColor(at(0.6, 0.5), white);
		expectColor(at(0.9, 0.5), white);
	});

	test("let the clip through by their opacity and where they are green", async () => {
		const tracks = [
			overlay("film", { ...video, chromaKey: true }),
			overlay("faint", { opacity: 50, posY: 0.75, sizeH: 0.25, sizeW: 0.25 }),
		];
		const at = await draw(testProject({ tracks }), 0, {
			a: plain(blue),
			film: pictureOf(quartersFrame([green, red, green, red])),
			faint: plain(white),
		});
		expectColor(at(0.3, 0.4), blue);
		expectColor(at(0.7, 0.4), red);
		// White at half opacity over blue: (255 + 0) / 2 gives 128 for red and green, and blue
		// stays at 255.
		expectColor(at(0.3, 0.9), [128, 128, 255]);
	});
});

test("animations move clips over the canvas and overlays out of their boxes", async () => {
	// Shifts the picture to the right and leaves the uncovered part transparent. The factor
	// step(0.4, time) is 0 before 0.4, so the picture shows at all only if the shader is given its
	// time.
	const animation = (trackId: string, shift: string, fields = {}) => ({
		...testTrack(trackId),
		type: "dynamic",
		phase: "start",
		...fields,
		shaderSource: `vec4 animate(vec2 uv) {
			vec2 at = uv - vec2(${shift}, 0.0);
			return at.x < 0.0 ? vec4(0.0) : getVideoColor(at) * step(0.4, time);
		}`,
	});
	const sticker = {
		...testTrack("s"),
		...testBox,
		type: "sticker",
		overlayId: "o",
		resolvedStickerPath: "/s.png",
		mediaOverlayPath: "",
	};
	const tracks = [
		animation("a", "0.5", { clipId: "a" }),
		animation("s", "0.25", { targetOverlayId: "o" }),
		{ ...sticker, sizeW: 0.25, sizeH: 0.25, posY: 0 },
	];
	const pictures = { a: plain(red), s: plain(white) };
	const at = await draw(testProject({ tracks }), 1, pictures);
	// The clip moves by half the canvas, so its left half is black and red begins in the middle.
	// The sticker's checks further up lie on both grounds: black at 0.3 and red at 0.7 show where
	// it starts and ends.
	expectColor(at(0.25, 0.8), black);
	expectColor(at(0.75, 0.8), red);
	expectColor(at(0.3, 0.12), black);
	expectColor(at(0.45, 0.12), white);
	expectColor(at(0.58, 0.12), white);
	expectColor(at(0.7, 0.12), red);
});

test("faces are blurred, however many, and the rest stays sharp", async () => {
	// The large face comes last, behind thirty tiny ones along the upper edge, so a limit on the
	// number of faces would lose exactly the one that is checked.
	const crowd = Array.from({ length: 30 }, (_, at) => ({
		cx: at / 30,
		cy: 0.02,
		w: 0.02,
		h: 0.02,
	}));
	const targetFaces = [...crowd, { cx: 0.5, cy: 0.25, w: 0.5, h: 0.4 }];
	const faceBlur = new Map([["a", { blurRadius: 100, targetFaces }]]);
	const halves = pictureOf(quartersFrame([black, white, black, white]));
	const at = await draw(testProject({ faceBlur }), 0, { a: halves });
	// Both places are on the black side, close to the white. The large face reaches from 0.05 to
	// 0.45 in height, so the upper place is blurred and the lower one lies outside it.
	expect(at(0.46, 0.25)[0]).toBeGreaterThan(60);
	expectColor(at(0.46, 0.75), black, 12);
});

describe("the encoder gets what the screen shows", () => {
	const filter = stepLut(3, ([r, g, b]) => [g * 0.8, b, r ** 2]);
	// Black becomes 0.3 here, about 77 of 255, so bars beside the clip would visibly light up if
	// the filter reached them in either of the two ways.
	const milky = stepLut(2, (color) => color.map((c) => 0.3 + 0.6 * c) as Rgb);
	const contrast = {
		...testTrack("c_tune"),
		type: "tune",
		paramsJson: '{"contrast":20,"hue":-10}',
	};
	// The track id is also the key of its picture. inFront spreads this object and keeps the id,
	// so it draws the same picture, whose green left half the chroma key removes.
	const sticker = {
		...testTrack("sticker"),
		...testBox,
		type: "sticker",
		overlayId: "",
		resolvedStickerPath: "/s.png",
		opacity: 60,
	};
	const inFront = {
		...sticker,
		type: "video_overlay",
		mediaOverlayPath: "/v.mp4",
		chromaKey: true,
		speedFactor: 1,
		overlayTrimStartSec: 0,
	};
	// Scaled down, turned and mirrored, the clip no longer covers the canvas, and a mistake in the
	// order of these steps would move its edges.
	const placement = {
		...testTrack("a_canvas"),
		...testBox,
		type: "canvas_transform",
		clipId: "a",
		canvasPosX: 0.1,
		canvasPosY: 0,
		canvasScale: 0.8,
		canvasRotation: 0.4,
		canvasMirrored: true,
	};
	// Darkens to half at row 0 and reaches nearly full brightness at the other end, so a capture
	// that is upside down would be noticed.
	const shade = effect(
		"imageStore(outputImage, id, vec4(color.rgb * (0.5 + 0.5 * float(id.y) / uResY), color.a));",
	);

	test.each([
		["where everything is drawn", [filter, placement, shade, sticker]],
		["where things lie on a filtered video", [filter, contrast, sticker]],
		[
			"where a filtered clip does not fill the picture",
			[milky, contrast, placement, sticker],
		],
		["where a green wall gives way to the film", [filter, inFront]],
		["where a sticker turns", [{ ...sticker, rotation: 0.5, sizeW: 0.9 }]],
		["where faces are blurred", [], 60],
	])("%s", async (_, tracks, blurRadius = 0) => {
		// With the default radius of 0 these faces are there in the other cases too, but have
		// nothing to blur with.
		const targetFaces = [
			{ cx: 0.4, cy: 0.45, w: 0.3, h: 0.5 },
			{ cx: 0.9, cy: 0.2, w: 0.4, h: 0.4 },
		];
		const faceBlur = new Map([["a", { blurRadius, targetFaces }]]);
		const project = testProject({ tracks, faceBlur });
		const pictures = {
			a: pictureOf(quartersFrame([orange, green, [40, 60, 200], white])),
			sticker: pictureOf(quartersFrame([green, white, green, black])),
		};
		const shown = await draw(project, 0.5, pictures);
		// This renderer is kept for both rounds of the loop, since what it carries over from the
		// first picture is part of what is tested. Nothing in these projects moves, so both times
		// can be compared with the picture shown at 0.5.
		const encoding = createRenderer();
		// The second picture of a kind may be made in another way than the first.
		for (const timeSec of [0.4, 0.5]) {
			const wanted = new Map(Object.entries(pictures));
			await encoding.draw(planFrame(project, timeSec), wanted);
			// The captured frame is drawn as the sole clip of an empty project, which makes its
			// pixels readable in the same way as those on screen.
			const saved = await draw(testProject(), 0, {
				a: pictureOf(await encoding.capture(0, 40_000)),
			});
			// Encoders keep colours at half the size, so single pixels at edges may differ.
			let difference = 0;
			// Steps of 1/64 are exact in binary, so each loop visits precisely 64 places and the
			// indexes do not drift.
			for (let y = 0; y < 1; y += 1 / 64)
				for (let x = 0; x < 1; x += 1 / 64)
					for (const [i, value] of shown(x, y).entries())
						difference += Math.abs(value - (saved(x, y)[i] as number));
			// The mean over 12288 channel values forgives single pixels, but would also hide a
			// small wrong area, so the places below are held to 6 each.
			expect(difference / (64 * 64 * 3)).toBeLessThan(3);
			for (const [x, y] of [
				[0.1, 0.1],
				[0.4, 0.4],
				[0.6, 0.6],
				[0.9, 0.1],
			] as const)
				expectColor(saved(x, y), shown(x, y), 6);
		}
	});
});

describe("texts", () => {
	// A one-second text animation: 10 frames at 10 per second. The words are invisible at first
	// and appear from 0.4 on over 0.2 seconds, which the last test of this group relies on.
	const animation = (words: string) =>
		JSON.stringify({
			v: "5.7.0",
			fr: 10,
			ip: 0,
			op: 10,
			w: 200,
			h: 100,
			assets: [],
			fonts: { list: [{ fName: "f", fFamily: "f", fStyle: "" }] },
			layers: [
				{
					ty: 5,
					ind: 1,
					ip: 0,
					op: 10,
					st: 0,
					sr: 1,
					bm: 0,
					ks: { p: { a: 0, k: [100, 50, 0] } },
					t: {
						d: { k: [{ t: 0, s: { s: 60, f: "f", t: words, lh: 70 } }] },
						look: {
							paints: [{ color: "#ffffff" }],
							moves: [{ by: "all", at: 0.4, length: 0.2, opacity: 0 }],
						},
					},
				},
			],
		});
	// The first argument is the text inside the animation, the second the one typed by the user.
	// The font path leads nowhere, so a missing font must not keep the words from being drawn.
	const text = (designed: string, customText: string) =>
		testProject({
			tracks: [
				{
					...testTrack("text"),
					...testBox,
					type: "text",
					overlayId: "o",
					posX: 0,
					posY: 0.25,
					sizeW: 1,
					customText,
					fontFamily: "",
					fontPath: "/missing.ttf",
					lottieJsonContent: animation(designed),
				},
			],
		});
	/** How many pixels the words cover in a second of the project. */
	async function inkOf(project: EngineProject, timeSec = 1): Promise<number> {
		// The font that cannot be opened may cause warnings, which are kept out of the test's
		// output.
		const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
		const encoding = createRenderer();
		const pictures = { a: plain(black) };
		await encoding.draw(
			planFrame(project, timeSec),
			new Map(Object.entries(pictures)),
		);
		const at = await draw(testProject(), 0, {
			a: pictureOf(await encoding.capture(0, 1)),
		});
		warn.mockRestore();
		// White words on a black clip: a pixel counts from a red value above 128, which leaves out
		// the faint rims of the letters.
		let ink = 0;
		for (let y = 0; y < 1; y += 1 / 64)
			for (let x = 0; x < 1; x += 1 / 64) ink += at(x, y)[0] > 128 ? 1 : 0;
		return ink;
	}

	test("show the user's words, or their own without any", async () => {
		const own = await inkOf(text("MM", ""));
		expect(own).toBeGreaterThan(50);
		// The count must match exactly, so nothing of the designed "ii" may remain, neither its
		// letters nor its width.
		expect(await inkOf(text("ii", "MM"))).toBe(own);
		expect(await inkOf(text("MM", "i"))).toBeLessThan(own / 2);
	});

	test("take letters that their font lacks from the fallback fonts", async () => {
		const opened: string[] = [];
		// Unlike createRenderer this one really fetches, and it notes each path, so that the test
		// can tell which fonts were asked for and when. It is added to the list by hand to be
		// closed afterwards.
		const renderer = new Renderer(new OffscreenCanvas(64, 64), async (path) => {
			opened.push(path);
			return new File([await (await fetch(path)).blob()], path);
		});
		renderers.push(renderer);
		const fonts = "/packages/gui_editor/assets/text_overlay/fonts";
		const drawn = (words: string) => ({
			...text("", words),
			fallbackFonts: [`${fonts}/NotoSansThai-Regular.ttf`],
		});
		const pictures = new Map([["a", plain(black)]]);
		const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
		await renderer.draw(planFrame(drawn("Hello! 👋"), 1), pictures);
		// The emoji must not cause a download of the fallback font; the Thai letters below do.
		expect(opened).toEqual(["/missing.ttf"]);
		await renderer.draw(planFrame(drawn("สวัสดี"), 1), pictures);
		expect(opened).toContain(`${fonts}/NotoSansThai-Regular.ttf`);
		warn.mockRestore();
	});

	test("move with the time", async () => {
		// At 0.2 the words have not begun to appear, so a drawing that ignored the time would
		// leave ink here.
		expect(await inkOf(text("MM", ""), 0.2)).toBe(0);
	});
});

test("the encoder never gets an empty picture from a lost graphics context", async () => {
	const encoding = createRenderer();
	const plan = planFrame(testProject(), 0);
	const pictures = new Map([["a", plain(red)]]);
	await encoding.draw(plan, pictures);
	const { canvas } = encoding;
	// getContext returns the context that the renderer already uses, and the extension makes it
	// fail on purpose. After that both capturing and drawing have to reject instead of delivering
	// an empty frame.
	canvas
		.getContext("webgl2")
		?.getExtension("WEBGL_lose_context")
		?.loseContext();
	await expect(encoding.capture(0, 1)).rejects.toThrow("context was lost");
	await expect(encoding.draw(plan, pictures)).rejects.toThrow(
		"context was lost",
	);
});

test("what is no longer shown gives its memory back", async () => {
	const { prototype } = WebGL2RenderingContext;
	// The spies are set before the renderer exists, so that the textures it makes at its start are
	// counted as well. They still call the real methods.
	const created = vi.spyOn(prototype, "createTexture");
	const deleted = vi.spyOn(prototype, "deleteTexture");
	const held = () => created.mock.calls.length - deleted.mock.calls.length;
	const renderer = createRenderer(() => {});
	const shade = effect("imageStore(outputImage, id, color);");
	// Two effects in a row make the renderer pass its picture on from one to the next, which needs
	// textures of the canvas size.
	const project = testProject({ tracks: [shade, shade] });
	const drawSizes = async (from: number, to: number) => {
		for (let size = from; size < to; size++) {
			// A new size in each round means that textures of the old size can no longer be used;
			// if they were kept, the count would grow with the rounds.
			renderer.setSize(size, size);
			await draw(project, 0, { a: quarters() }, renderer);
		}
		return held();
	};
	// The first 20 sizes set the measure, and 40 more must not add a single texture to it.
	const first = await drawSizes(64, 84);
	expect(await drawSizes(84, 124)).toBe(first);
	renderer.rest(true);
	expect(held()).toBe(0);
	// After giving up all textures the renderer has to build them again on demand. Pixel 16, read
	// here, lies in the red quarter of the enlarged canvas too.
	const at = await draw(project, 0, { a: quarters() }, renderer);
	expectColor(at(0.25, 0.25), red);
	vi.restoreAllMocks();
});
