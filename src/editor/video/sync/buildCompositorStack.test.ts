import { expect, test } from "vitest";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { item, project } from "../timeline/timelineFixtures.ts";
import { buildCompositorStack } from "./buildCompositorStack.ts";
import type { ItemFiles } from "./itemFiles.ts";
import { stackChanges } from "./stackChanges.ts";

const lut = { size: 2, data: new Float32Array(24) };
const files = {
	localPath: (path: string) => `/data/${path}`,
	mediaPath: ({ clipId }: TimelineItem) => `/data/${clipId}.mp4`,
	soundPath: ({ audioFilePath }: TimelineItem) => `/data/${audioFilePath}`,
	faceBlur: () => undefined,
	fontPath: () => "/data/font.ttf",
	lottieJson: () => "{}",
	effectShader: (path: string) => (path.includes("missing") ? "" : "effect"),
	animationShader: () => "animation",
	lut: (path: string) => (path.endsWith(".cube") ? lut : undefined),
} as unknown as ItemFiles;

const build = (
	tracks: Parameters<typeof project>[0],
	options?: Parameters<typeof buildCompositorStack>[2],
) => buildCompositorStack(project(tracks), files, options);

const brief = (tracks: ReturnType<typeof build>) =>
	tracks.map(({ type, trackId, startSec, endSec }) => [
		type,
		trackId,
		startSec,
		endSec,
	]);

test("a plain clip needs no track; what it changes does", () => {
	const fade = [{ t: 0, v: 100 }];
	expect(
		brief(
			build({
				videoClips: [
					item("a", 0, 2),
					item("b", 2, 2, { opacity: 50 }),
					item("c", 4, 2, { keyframes: { opacity: fade } }),
					item("d", 6, 2, { keyframes: { canvasScale: fade, opacity: [] } }),
				],
			}),
		),
	).toEqual([
		["opacity", "b_opacity", 2, 4],
		["opacity", "c_opacity", 4, 6],
		["canvas_transform", "d_canvas", 6, 8],
	]);
});

test("animations keep to their item, and empty ones are left out", () => {
	const animated = {
		animationStartFilePath: "cache/animations/in.x.glsl",
		animationStartDurationSec: 5,
		animationEndFilePath: "out.glsl",
		animationEndDurationSec: 0,
		animationComboFilePath: "combo.glsl",
		animationComboStartSec: 0.5,
		animationComboEndSec: 9,
	};
	const overlay = { ...animated, overlayId: "o", isVideoOverlay: false };
	const tracks = build({
		videoClips: [item("a", 0, 2, animated)],
		videoOverlayClips: [item("o", 1, 1, overlay)],
	});
	expect(brief(tracks)).toEqual([
		["dynamic", "a_anim_start_in", 0, 2],
		["dynamic", "a_anim_combo_combo", 0.5, 2],
		["dynamic", "o_anim_start_in", 1, 2],
		["dynamic", "o_anim_combo_combo", 1.5, 2],
		["sticker", "o", 1, 2],
	]);
	expect(tracks[0]).not.toHaveProperty("targetOverlayId");
	expect(tracks[2]).toHaveProperty("targetOverlayId", "o");
});

test("filters, tunes and effects go out only with what the engine needs of them", () => {
	const tracks = build(
		{
			filterClips: [
				item("lut", 0, 1, { effectFilePath: "a.cube" }),
				item("noTable", 0, 1, { effectFilePath: "a.txt" }),
				item("warm", 0, 1, { tuneValues: { warmness: 7, colorRed: 3 } }),
				item("red", 0, 1, { tuneValues: { colorRed: 3 } }),
				item("replaced", 0, 1, { effectFilePath: "b.cube" }),
			],
			effectClips: [
				item("glow", 0, 1, { effectFilePath: "glow.glsl" }),
				item("lost", 0, 1, { effectFilePath: "missing.glsl" }),
			],
		},
		{ replacedId: "replaced" },
	);
	expect(tracks.map(({ trackId }) => trackId)).toEqual([
		"lut",
		"warm_tune",
		"warm_color",
		"red_color",
		"glow",
	]);
	expect(tracks[1]).toHaveProperty("paramsJson", '{"warmth":7}');
});

test("each kind of adjustment goes out once, with its own keyframes", () => {
	const point = [{ t: 0, v: 9 }];
	const keyframes = { contrast: point, colorRed: point, intensity: point };
	const tuned = item("t", 0, 1, { keyframes, tuneValues: { hue: 1 } });
	const tracks = build({ filterClips: [tuned] });
	expect(tracks).toMatchObject([
		{ trackId: "t_tune", keyframes: { contrast: point, intensity: point } },
		{ trackId: "t_color", keyframes: { colorRed: point, intensity: point } },
	]);
	expect(tracks[0]).not.toHaveProperty("keyframes.colorRed");
	expect(stackChanges(tracks, build({ filterClips: [tuned] }))).toEqual([]);
});

test("captions are seen within their item, and isolated overlays only heard", () => {
	const cue = (id: string, from: number, to: number) => ({
		overlayId: id,
		offsetStartSec: from,
		offsetEndSec: to,
		text: id,
	});
	const captions = item("captions", 10, 4, {
		trimStartSec: 1,
		lottieAssetPath: "a.json",
		captionCues: [cue("early", 0, 1), cue("cut", 0, 3), cue("last", 4, 9)],
	});
	const overlay = { overlayId: "o", isVideoOverlay: true, speedFactor: 0 };
	expect(
		brief(
			build(
				{
					textClips: [captions],
					videoOverlayClips: [item("o", 0, 2, overlay)],
				},
				{ isolatedId: "o" },
			),
		),
	).toEqual([
		["audio", "o_audio", 0, 2],
		["text", "cut", 10, 12],
		["text", "last", 13, 14],
	]);
});

test("a moved item is sent as its changed fields, another set of tracks as a whole", () => {
	const text = item("t", 0, 2, { overlayId: "t", stickerAssetPath: "s.png" });
	const before = build({ textClips: [text] });
	const after = build({
		textClips: [{ ...text, box: { ...text.box, posX: 0.1 } }],
	});
	expect(stackChanges(before, before)).toEqual([]);
	expect(stackChanges(before, after)).toEqual([
		{ op: "update_track", trackId: "t", patch: { posX: 0.1 } },
	]);
	expect(stackChanges(after, [])).toEqual([{ op: "set_all", tracks: [] }]);
});
