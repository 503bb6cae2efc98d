/*
 * Checks what planFrame decides for single moments of small made-up projects, without drawing
 * anything. The tests build a project, ask for its plan at one or more times and compare the
 * clips, overlays, passes, pictures or names ahead. Three clocks must be kept apart here: seconds
 * of the project, seconds since a clip or track began, and seconds of the source after trim and
 * speed.
 */
import { describe, expect, test } from "vitest";
import type { FramePlan } from "../framePlan.ts";
import { testBox, testClip, testProject, testTrack } from "../testProject.ts";
import { planFrame } from "./planFrame.ts";

/**
 * Source times are sums and products of decimals, so they are rounded to milliseconds before
 * toEqual compares them exactly.
 */
const shown = (plan: FramePlan) =>
	plan.pictures.map(({ key, sourceSec }) => [key, +sourceSec.toFixed(3)]);

describe("the main track", () => {
	// Clip a lasts (9 - 5) / 2 = 2 seconds, so it overlaps b, which starts at 1.5, by exactly the
	// length of the transition.
	const edl = {
		clips: [
			testClip("a", { trimStartSec: 5, trimEndSec: 9, speedFactor: 2 }),
			testClip("b", { offsetSec: 1.5, trimEndSec: 2 }),
			testClip("c", { offsetSec: 3.5, isImage: true }),
		],
		transitions: [
			{
				shaderSource: "x",
				durationSec: 0.5,
				fromClipIndex: 0,
				toClipIndex: 1,
				uniforms: {},
			},
		],
	};

	// At 1 the source of a stands at 5 + 1 * 2 = 7. At 1.75 both clips are needed and the progress
	// is 0.25 / 0.5. A time of 99 is held shortly before the end, which leaves c at 1.999.
	test.each([
		["one clip alone", 1, [["a", 7]], undefined],
		[
			"two clips where their transition begins",
			1.5,
			[
				["a", 8],
				["b", 0],
			],
			0,
		],
		[
			"two clips halfway",
			1.75,
			[
				["a", 8.5],
				["b", 0.25],
			],
			0.5,
		],
		[
			"the next clip alone where the transition ends",
			2,
			[["b", 0.5]],
			undefined,
		],
		["a picture", 4, [["c", 0.5]], undefined],
		["the last moment after the end", 99, [["c", 1.999]], undefined],
	])("shows %s", (_, timeSec, pictures, progress) => {
		const plan = planFrame(testProject({ edl }), timeSec);
		expect(shown(plan)).toEqual(pictures);
		expect(plan.transition?.progress).toBe(progress);
	});

	// A source time equal to trimEndSec would already ask for the first picture that was cut off.
	test("never shows what was trimmed away at the end", () => {
		const clip = testClip("a", { trimEndSec: 1, speedFactor: 1 });
		const [picture] = planFrame(
			testProject({ edl: { clips: [clip] } }),
			1,
		).pictures;
		expect(picture?.sourceSec).toBeLessThan(1);
	});

	// At 2.01 clip a is played out and b has not begun, so a stays on with its source time held at
	// 1.994.
	test("has no gap where rounded times leave one", () => {
		const clips = [testClip("a"), testClip("b", { offsetSec: 2.02 })];
		const plan = planFrame(testProject({ edl: { clips } }), 2.01);
		expect(shown(plan)).toEqual([["a", 1.994]]);
	});

	test("is over where the project runs on", () => {
		const plan = planFrame(testProject({ edl, durationSec: 8 }), 6);
		expect(plan.clips).toEqual([]);
	});
});

describe("a clip's placement and opacity", () => {
	// canvasPosX has both a fixed value and keyframes, so the 0.25 expected below can come from
	// the keyframes alone.
	const canvasTrack = {
		...testTrack("a_canvas", {
			startSec: 0,
			keyframes: {
				canvasPosX: [
					{ t: 0, v: 0 },
					{ t: 1, v: 0.5 },
				],
			},
		}),
		...testBox,
		type: "canvas_transform",
		clipId: "a",
		canvasPosX: 0.1,
		canvasPosY: 0.2,
		canvasScale: 1.5,
		canvasRotation: 0,
		canvasMirrored: true,
	};

	test("follow their keyframes", () => {
		const opacity = {
			...testTrack("a_opacity", {
				keyframes: {
					opacity: [
						{ t: 0, v: 0 },
						{ t: 2, v: 100 },
					],
				},
			}),
			type: "opacity",
			clipId: "a",
		};
		const [clip] = planFrame(
			testProject({ tracks: [canvasTrack, opacity] }),
			0.5,
		).clips;
		expect(clip?.transform).toMatchObject({
			positionX: 0.25,
			positionY: 0.2,
			scale: 1.5,
			mirrored: true,
		});
		// Keyframes hold percent: a quarter of the way from 0 to 100 is 25, which the look carries
		// as 0.25.
		expect(clip?.look.opacity).toBe(0.25);
	});
});

test("a filter's keyframes rule its strength, and tune values come by either name", () => {
	const tracks = [
		{
			...testTrack("f", { keyframes: { intensity: [{ t: 0, v: 50 }] } }),
			type: "filter",
			lutSize: 2,
			lutData: [],
		},
		{ ...testTrack("t_tune"), type: "tune", paramsJson: '{"warmness":25}' },
		{ ...testTrack("u_tune"), type: "tune", paramsJson: '{"warmth":25}' },
		{ ...testTrack("v_tune"), type: "tune", paramsJson: '{"contrast":0}' },
	];
	const { passes } = planFrame(testProject({ tracks }), 1);
	// Four tracks give three passes, because a contrast of 0 changes nothing and is dropped.
	expect(passes).toHaveLength(3);
	expect(passes[0]).toMatchObject({ kind: "lut", intensity: 0.5 });
	expect(passes[1]).toEqual(passes[2]);
});

test("videos and pictures lie under texts and stickers, in the stack's order", () => {
	const overlay = (id: string, type: string, fields = {}) => ({
		...testTrack(id),
		...testBox,
		overlayId: id,
		type,
		speedFactor: 1,
		overlayTrimStartSec: 3,
		mediaOverlayPath: "",
		resolvedStickerPath: "",
		...fields,
	});
	const tracks = [
		overlay("text", "text", { lottieJsonContent: "{}" }),
		overlay("loading", "text", { lottieJsonContent: "" }),
		overlay("sticker", "sticker", { resolvedStickerPath: "/s.gif" }),
		overlay("later", "text", { startSec: 1.5, lottieJsonContent: "{}" }),
		overlay("video", "video_overlay", { mediaOverlayPath: "/v.mp4" }),
		overlay("picture", "sticker", { mediaOverlayPath: "/p.png" }),
		overlay("nothing", "sticker"),
	];
	// Three tracks drop out: the text without an animation, the one that starts at 1.5 and the
	// sticker without any path.
	const plan = planFrame(testProject({ tracks }), 1);
	expect(plan.overlays.map(({ id }) => id)).toEqual([
		"video",
		"picture",
		"text",
		"sticker",
	]);
	// Pictures keep the order of the tracks, not that of the layers. The video adds its trim of 3
	// to the second played, while the sticker with the same field stays at 1.
	expect(shown(plan)).toEqual([
		["a", 1],
		["sticker", 1],
		["video", 4],
		["picture", 1],
	]);
});

test("animations belong to their clip or overlay and run to its picture at rest", () => {
	const animation = (trackId: string, fields = {}) => ({
		...testTrack(trackId, { startSec: 0, endSec: 1 }),
		type: "dynamic",
		shaderSource: trackId,
		...fields,
	});
	const tracks = [
		animation("in", { clipId: "a", phase: "start" }),
		animation("out", { clipId: "a", phase: "end" }),
		animation("wave", { clipId: "a", phase: "combo" }),
		animation("words", { targetOverlayId: "o", phase: "start" }),
		animation("effect", { endSec: 2 }),
		{
			...testTrack("o"),
			...testBox,
			type: "text",
			overlayId: "o",
			lottieJsonContent: "{}",
		},
	];
	const plan = planFrame(testProject({ tracks }), 0.25);
	expect(plan.clips[0]?.look.animations.map(({ time }) => time)).toEqual([
		0.25, 0.75, 0.5,
	]);
	expect(plan.overlays[0]?.look.animations.map(({ source }) => source)).toEqual(
		["words"],
	);
	// The tracks with a phase must not turn into passes as well, or they would run over the whole
	// picture.
	expect(plan.passes.map((pass) => "source" in pass && pass.source)).toEqual([
		"effect",
	]);
});

test("faces are blurred where they are, within their stretch of the clip", () => {
	// Each row of a trail holds a source time, then the face's centre and size, whereas startTime
	// and endTime count seconds of the clip as it plays.
	const faceBlur = new Map([
		[
			"a",
			{
				blurRadius: 40,
				startTime: 0.5,
				endTime: 1,
				targetFaces: [],
				trails: [
					[
						[10, 0.1, 0.5, 0.2, 0.2],
						[11, 0.2, 0.5, 0.2, 0.2],
						[12, 0.6, 0.5, 0.2, 0.2],
					],
				] as const,
			},
		],
	]);
	// Twice as fast: half a second of the film shows one of its source.
	const clip = testClip("a", {
		trimStartSec: 10,
		trimEndSec: 12.4,
		speedFactor: 2,
	});
	const project = testProject({ edl: { clips: [clip] }, faceBlur });
	// At 0.75 the source is at 10 + 0.75 * 2 = 11.5, halfway between 0.2 and 0.6, and at 0.9 it is
	// at 11.8, which gives 0.52. The start at 0.5 belongs to the stretch, the end at 1 does not.
	const centres = [0.4, 0.5, 0.75, 0.9, 1].map((t) =>
		planFrame(project, t).clips[0]?.look.faceBlur?.targetFaces.map(({ cx }) =>
			Number(cx.toFixed(3)),
		),
	);
	expect(centres).toEqual([undefined, [0.2], [0.4], [0.52], undefined]);
});

test("texts and shaders of the next moments are named ahead", () => {
	const text = {
		...testBox,
		type: "text",
		overlayId: "",
		lottieJsonContent: "{}",
	};
	const tracks = [
		{ ...testTrack("now"), ...text },
		{ ...testTrack("soon", { startSec: 1 }), ...text },
		{ ...testTrack("later", { startSec: 1.9 }), ...text },
		{
			...testTrack("glow", { startSec: 1.5 }),
			type: "dynamic",
			shaderSource: "glow",
		},
	];
	// The window runs from 0.3 to 0.3 + 1.5 = 1.8, both ends excluded, so 1 and 1.5 are named and
	// 1.9 is not.
	const { soon } = planFrame(testProject({ tracks }), 0.3);
	expect(soon.texts.map(({ key }) => key)).toEqual(["soon"]);
	expect(soon.effects).toEqual(["glow"]);
});
