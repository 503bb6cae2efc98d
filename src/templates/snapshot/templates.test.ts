/*
 * Follows one film through its whole way: templateOf publishes it, readTemplateProject reads it
 * back from JSON, and instantiateTemplate makes a film of it again with what was picked. Further
 * tests cover fills that are refused, the crop to a place's shape, and stored data that must not
 * be read as a template. The film, the published template and the one read back are made once,
 * when the module loads, and shared by the tests. A throw there fails them all, and a test that
 * needs another template spreads a copy.
 */
import { expect, test } from "vitest";
import { readTemplateProject } from "../../../protocol/templates/templateProject.ts";
import { centerCropForAspect } from "../../editor/crop/centerCropForAspect.ts";
import {
	emptyProject,
	snapshotProjectDocument,
} from "../../project/projectDocument.ts";
import {
	newTimelineItem,
	type TimelineItem,
} from "../../project/timelineItem.ts";
import { filmIdsOf, instantiateTemplate } from "./instantiateTemplate.ts";
import {
	listTemplateSlots,
	type PickedImageAsset,
	type PickedVideoAsset,
	slotFillFromJson,
	slotFillToJson,
	type TemplateSlotFill,
} from "./slotFill.ts";
import { templateOf } from "./templateOf.ts";

/**
 * What is in more comes last, so it can replace the defaults, such as the 30 fps.
 */
const item = (
	clipId: string,
	startSec: number,
	durationSec: number,
	more: Partial<TimelineItem> = {},
) =>
	newTimelineItem({
		clipId,
		label: clipId,
		startSec,
		durationSec,
		fps: 30,
		...more,
	});

const fade =
	"packages/gui_editor_video/assets/video_transitions/glsl/fade.glsl";
/**
 * Used both for the film's texts and for the refused ones further down, so there a case with this
 * path differs in another field.
 */
const words = "packages/gui_editor_video/assets/lottie_texts/hello.json";

/** A film of everything that a template may hold, and of what it may not tell. */
const film = snapshotProjectDocument({
	...emptyProject,
	canvasWidth: 1080,
	canvasHeight: 1920,
	videoClips: [
		item("clip_3", 0, 4, {
			trimStartSec: 7,
			contentDurationSec: 60,
			speedFactor: 2,
			transition: {
				shaderPath: fade,
				durationSec: 1,
				uniforms: { uAmount: 0.5 },
			},
			keyframeTimes: [0, 2],
			keyframes: {
				scale: [
					{ t: 0, v: 1 },
					{ t: 2, v: 1.4, e: "easeInQuad" },
				],
			},
		}),
		item("clip_5", 3, 6),
		item("clip_6", 9, 2, {
			speedSegments: [
				{ sourceEndSec: 1, speed: 1 },
				// Cut short: nobody sees the end of it.
				{ sourceEndSec: 9, speed: 4 },
			],
		}),
	],
	textClips: [
		item("clip_7", 1, 2, {
			overlayId: "overlay_2",
			lottieAssetPath: words,
			customText: "Hello",
			fontFamily: "Anton",
			box: { posX: 0.1, posY: 0.2, sizeW: 0.8, sizeH: 0.1, rotation: 0 },
		}),
		item("clip_8", 0, 9, {
			lottieAssetPath: words,
			captionCues: [
				{
					overlayId: "overlay_9",
					text: "a secret",
					offsetStartSec: 0,
					offsetEndSec: 1,
				},
			],
		}),
	],
	audioClips: [
		item("audio_0", 0, 9, { audioFilePath: "assets/music/sunrise.m4a" }),
		item("audio_1", 0, 9, { audioFilePath: "projects/1/proc/audio/voice.wav" }),
	],
	videoOverlayClips: [
		item("overlay_4", 2, 3, {
			overlayId: "overlay_4",
			isVideoOverlay: false,
			mediaOverlayPath: "projects/1/proc/clips/overlay_4/0/image.png",
			box: { posX: 0, posY: 0, sizeW: 0.5, sizeH: 0.25, rotation: 0 },
		}),
	],
});

/**
 * Each way a clip can go is here: clip_5 is uploaded and stays, clip_3, clip_6 and overlay_4 are
 * for others to replace, audio_0 is shipped, and audio_1 is neither uploaded nor shipped and so
 * must vanish.
 */
const published = templateOf(film, {
	uploaded: new Map([["clip_5", "tpl/abc/assets/clip_video_clip_5.mp4"]]),
	replaceableClips: new Set(["clip_3", "clip_6", "overlay_4"]),
	replaceableTexts: new Set(["overlay_2"]),
});
/**
 * Going through JSON drops undefined fields, as storing would. The id must fit the folder in the
 * uploaded path, tpl/abc/: media under another template's id are refused.
 */
const template = readTemplateProject(
	JSON.parse(JSON.stringify(published)),
	"abc",
);

/**
 * By default 20 s long, enough for both video places, and wider than high, so a tall place has to
 * crop it.
 */
const video = (
	localPath: string,
	more: Partial<PickedVideoAsset> = {},
): PickedVideoAsset => ({
	type: "video",
	assetId: localPath,
	localPath,
	durationSec: 20,
	width: 1920,
	height: 1080,
	fps: 25,
	trimStartSec: 0,
	volume: 1,
	...more,
});

/**
 * Fills keep the order of the slots. A slot that picked does not name gets undefined, which is how
 * a missing fill is made.
 */
const fill = (picked: Record<string, TemplateSlotFill["pickedAsset"]>) =>
	listTemplateSlots(template).map((slot) => ({
		...slot,
		pickedAsset: picked[slot.slotClipId],
	}));

test("a film becomes a template that tells nothing of its author, and a film again", () => {
	// The phone's paths begin with projects/, "secret" is in the caption's words, and "voice" is
	// in the sound that was not uploaded.
	expect(JSON.stringify(published)).not.toMatch(/projects\/|secret|voice/);
	// clip_6 lasts 2 s: the first plays 1 s of source at speed 1, the second plays 4 s at speed 4,
	// so 5 s are needed and not the 9 where its last part ends. clip_5 is not replaceable and so
	// not listed.
	expect(
		listTemplateSlots(template).map(({ slotClipId, kind, minDurationSec }) => [
			...[slotClipId, kind, minDurationSec],
		]),
	).toEqual([
		["clip_3", "video", 8],
		["clip_6", "video", 5],
		["overlay_4", "image", 0],
	]);
	// The place of overlay_4 has the shape 0.5 / 0.25 × 0.5625 = 1.125. A square picture keeps its
	// width there and 1 / 1.125 = 0.889 of its height, which leaves 0.0556 off at the top.
	const photo: PickedImageAsset = {
		type: "image",
		assetId: "p",
		localPath: "media/p.png",
		width: 1000,
		height: 1000,
	};
	// clip_6 is a place for a video, yet a photo may fill it.
	const fills = fill({
		clip_3: video("media/a.mp4", { trimStartSec: 15, volume: 0.5 }),
		clip_6: photo,
		overlay_4: photo,
	});
	// Reading back adds a cropRect of undefined where none was stored; toEqual takes that as equal
	// to no field at all.
	expect(fills.map(slotFillToJson).map(slotFillFromJson)).toEqual(fills);
	const texts = new Map([["overlay_2", "Hi Ann"]]);
	const made = instantiateTemplate(template, { fills, texts });
	const [first, second, third] = made.videoClips;
	// The start asked for is 15, but min(15, 20 - 8) gives 12. Volume 0.5 becomes 50. Of the 1920
	// px of width, 1080 × 0.5625 = 607.5 are seen, a share of 0.3164, so the left side is (1 -
	// 0.3164) / 2 = 0.3418.
	expect(first).toMatchObject({
		clipId: "clip_0",
		startSec: 0,
		durationSec: 4,
		speedFactor: 2,
		// Eight seconds are shown: they must be there.
		trimStartSec: 12,
		contentDurationSec: 20,
		audioVolume: 50,
		fps: 25,
		canvasTransform: { cropLeft: 0.341796875, cropRight: 0.658203125 },
		transition: { shaderPath: fade, durationSec: 1 },
		keyframes: {
			scale: [
				{ t: 0, v: 1 },
				{ t: 2, v: 1.4, e: "easeInQuad" },
			],
		},
	});
	// The first clip lasts 4 s and its transition 1 s, so the second begins at 3, while the first
	// still runs.
	expect(second).toMatchObject({ clipId: "clip_1", startSec: 3 });
	// A photo gets the length longestPhotoSec and is not measured against the 5 s of its place.
	expect(third).toMatchObject({ isImage: true, contentDurationSec: 3600 });
	// Numbers run on through the tracks: videos, texts, sounds, then overlays. The caption clip_8
	// and audio_1 take none, as they are not in the template.
	expect(Object.fromEntries(filmIdsOf(template).clips)).toEqual({
		clip_3: "clip_0",
		clip_5: "clip_1",
		clip_6: "clip_2",
		clip_7: "clip_3",
		audio_0: "clip_4",
		overlay_4: "clip_5",
	});
	// toMatchObject also compares the length of an array, so this shows that the caption's clip is
	// gone too.
	expect(made.textClips).toMatchObject([
		{
			startSec: 1,
			customText: "Hi Ann",
			fontFamily: "Anton",
			box: { posX: 0.1 },
		},
	]);
	expect(made.audioClips).toMatchObject([
		{ audioFilePath: "assets/music/sunrise.m4a" },
	]);
	// Half as wide and a quarter as high as the canvas: a little wider than high.
	expect(made.videoOverlayClips).toMatchObject([
		{
			startSec: 2,
			isVideoOverlay: false,
			box: { sizeW: 0.5 },
			canvasTransform: { cropLeft: 0, cropTop: expect.closeTo(0.0556, 3) },
		},
	]);
});

test("what can't be filled says why", () => {
	// Names every slot but clip_3, so that place is the one without a fill.
	const all = { clip_6: video("b"), overlay_4: video("c") };
	// Returns a function instead of calling at once, since toThrow has to make the call itself to
	// catch the error.
	const filling =
		(picked: Parameters<typeof fill>[0], of = template) =>
		() =>
			instantiateTemplate(of, { fills: fill(picked), texts: new Map() });
	expect(filling(all)).toThrow(
		expect.objectContaining({ reason: "missingSlotFill", slot: "clip_3" }),
	);
	// The pattern finds the reason because TemplateApplyException writes it into the message,
	// ahead of the words about the length.
	expect(filling({ ...all, clip_3: video("a", { durationSec: 7 }) })).toThrow(
		/videoTooShort.*at least 8s/,
	);
	// Only the version differs from the template that is filled elsewhere, so the refusal comes
	// from that.
	expect(filling(all, { ...template, schemaVersion: 2 })).toThrow(/newer/);
});

test("pictures are cut in their middle to the shape of their place", () => {
	// Each row holds width, height, the shape wanted, and the left, top, right and bottom
	// expected. A square in a place of shape 0.5 keeps half its width, from 0.25 to 0.75. A width
	// of 0 or a shape of NaN gives the whole picture.
	const cases = [
		[1080, 1920, 0.5625, [0, 0, 1, 1]],
		[1000, 1000, 0.5, [0.25, 0, 0.75, 1]],
		[1000, 1000, 2, [0, 0.25, 1, 0.75]],
		[0, 10, 1, [0, 0, 1, 1]],
		[10, 10, Number.NaN, [0, 0, 1, 1]],
	] as const;
	// Object.values follows the order of the keys, so the crop must list left, top, right and
	// bottom in this order.
	for (const [width, height, aspect, sides] of cases)
		expect(Object.values(centerCropForAspect(width, height, aspect))).toEqual(
			sides,
		);
});

const clip = {
	clipId: "clip_0",
	durationSec: 1,
	slotInfo: { isReplaceable: true },
};
const box = {
	id: "overlay_0",
	positionDx: 0,
	positionDy: 0,
	sizeW: 1,
	sizeH: 1,
	rotation: 0,
	startSec: 0,
	endSec: 1,
};
const text = {
	overlayId: "overlay_0",
	lottieAssetPath: words,
	text: "",
	isReplaceable: true,
};
/**
 * The spread is shallow: a slotInfo in more replaces the one of clip as a whole.
 */
const withClip = (more: object) => ({ videoClips: [{ ...clip, ...more }] });
const withAsset = (assetUrl: unknown) =>
	withClip({ slotInfo: { isReplaceable: false, assetUrl } });

/** Each tries to reach something else than its own pictures, or to break whoever reads it. */
const hostile: Record<string, unknown> = {
	"no map": [],
	"a clip id that climbs": withClip({ clipId: "../../1" }),
	"a clip id that is a folder": withClip({ clipId: "clip/0" }),
	"a clip id of markup": withClip({ clipId: "<img>" }),
	"an empty clip id": withClip({ clipId: "" }),
	"an endless clip id": withClip({ clipId: "a".repeat(5000) }),
	"no clip id": withClip({ clipId: undefined }),
	"media of somebody's": withAsset("projects/1798741743029/source.mp4"),
	"media of another template's": withAsset("tpl/other/assets/a.mp4"),
	"media that climb": withAsset("tpl/abc/../../projects/1/a.mp4"),
	"media that climb by a code": withAsset("tpl/abc/%2e%2e/a.mp4"),
	"media with another slash": withAsset("tpl/abc/..\\..\\a.mp4"),
	"media elsewhere": withAsset("https://example.com/a.mp4"),
	"media of no name": withAsset("tpl/abc/"),
	"media with a zero": withAsset("assets/a\0.mp4"),
	"media from the root": withAsset("/etc/passwd"),
	"media that are no text": withAsset({ toString: "x" }),
	"a shader of its own": withClip({ effectFilePath: "tpl/abc/assets/x.glsl" }),
	"a shader from elsewhere": withClip({
		effectFilePath: "//example.com/x.glsl",
	}),
	"a transition of its own": withClip({
		transitionShaderPath: "tpl/abc/x.glsl",
		transitionDurationSec: 1,
	}),
	"an animation that climbs": withClip({
		animationStartFilePath: "packages/../projects/1/x",
	}),
	"a sticker of somebody's": withClip({
		stickerAssetPath: "profiles/1/me.png",
	}),
	"an animated text of its own": {
		lottieConfigs: [{ ...text, lottieAssetPath: "tpl/abc/x.json" }],
	},
	"a font by a path": { lottieConfigs: [{ ...text, fontFamily: "../x" }] },
	"endless words": { lottieConfigs: [{ ...text, text: "a".repeat(6000) }] },
	"words that are no text": { lottieConfigs: [{ ...text, text: 1 }] },
	"a length below nothing": withClip({ durationSec: -1 }),
	"an endless length": withClip({ durationSec: 1e12 }),
	"a length that is no number": withClip({ durationSec: "1" }),
	"a speed of nothing": withClip({ speedFactor: 0 }),
	"a speed part that stands": withClip({
		speedSegments: [{ sourceEndSec: 1, speed: 0 }],
	}),
	"a crop beyond the picture": withClip({ cropLeft: -3 }),
	"a huge place": withClip({ canvasTransformScale: 1e9 }),
	"a huge canvas": { canvasWidth: 1e6, canvasHeight: 1e6 },
	"no canvas at all": { canvasWidth: 0, canvasHeight: 0 },
	"a box that climbs": { overlays: [{ ...box, id: "../x" }] },
	"a box without a place": { overlays: [{ ...box, positionDx: null }] },
	"too many clips": { videoClips: Array(501).fill(clip) },
	"too many keyframes": withClip({ keyframeTimes: Array(3000).fill(0) }),
	"a keyframe of code": withClip({ keyframes: { "a;b": [] } }),
	"a uniform of code": withClip({
		transitionUniforms: { "uA; void main() {}": 1 },
	}),
	"a uniform that is no number": withClip({
		transitionUniforms: { uA: "1.0); discard; (" },
	}),
	"too much of everything": { junk: "a".repeat(300_000) },
};

// The name of the case fills %s. The id is abc, so tpl/abc/ is the template's own folder and
// tpl/other/ is not.
test.each(Object.entries(hostile))("%s is no template", (_, stored) => {
	expect(() => readTemplateProject(stored, "abc")).toThrow();
});

test("what a template does not know does not come through", () => {
	// Parsed from text because JSON.parse makes "__proto__" a field like others, while in an
	// object literal it would set the prototype.
	const stored = JSON.parse(
		`{"videoClips":[{"clipId":"clip_0","durationSec":1,"mediaOverlayPath":"projects/1/a","imageSourcePath":"b","tuneValues":{"__proto__":5}}],"__proto__":{"isMuted":true}}`,
	);
	let read: unknown;
	// Both outcomes pass: the reader may refuse such data, or leave out what it does not know.
	try {
		read = readTemplateProject(stored, "abc");
	} catch {
		return;
	}
	expect(JSON.stringify(read)).not.toMatch(/projects|imageSource|__proto__/);
	// Reading the property also looks along the prototype, which JSON.stringify would not show.
	expect((read as { isMuted?: boolean }).isMuted).toBeUndefined();
});
