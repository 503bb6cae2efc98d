/*
 * Checks the stored form of a project from several sides: documents written and read back, files
 * in older shapes, and the comparison of two projects. Tests of whole documents turn fullProject
 * into JSON text and parse it again, so they see what a file would hold and not live objects.
 * Those of older shapes start from a plain stored clip or a small map, to which each adds just the
 * fields it is about. The shared data is never changed in place: a test that needs a variant
 * spreads it into a new object.
 */
import { describe, expect, test } from "vitest";
import {
	emptyProject,
	type ProjectDocument,
	snapshotProjectDocument,
} from "./projectDocument.ts";
import {
	projectDocumentFromJson,
	projectDocumentToJson,
} from "./projectDocumentJson.ts";
import { projectDocumentEquals } from "./projectEquality.ts";
import type { StoredMap } from "./storedFields.ts";
import {
	timelineClipFromJson,
	timelineClipToJson,
} from "./timelineClipJson.ts";
import {
	identityTransform,
	newTimelineItem,
	type TimelineItem,
} from "./timelineItem.ts";

/**
 * Has no clipId, so each item made from it must bring its own. newTimelineItem fills in what
 * neither names.
 */
const plain = { label: "", startSec: 0, durationSec: 4, fps: 30 };

/** A project with something in every track and every kind of value. */
const fullProject: ProjectDocument = snapshotProjectDocument(
	{
		...emptyProject,
		videoClips: [
			newTimelineItem({
				...plain,
				clipId: "clip_0",
				label: "Video",
				contentDurationSec: 12,
				trimStartSec: 0.1 + 0.2,
				activeVersion: 3,
				speedSegments: [{ sourceEndSec: 8, speed: 2 }],
				canvasTransform: {
					...identityTransform,
					positionX: -0.25,
					mirrored: true,
					cropRight: 0.5,
				},
				transition: {
					shaderPath: "any/fade.glsl",
					durationSec: 0.5,
					uniforms: { direction: [1, 0] },
				},
				faceBlurConfig: { blurRadius: 3, targetFaces: [{ cx: 0.5 }] },
				keyframeTimes: [0, 1.5],
				keyframes: {
					opacity: [
						{ t: 0, v: 100 },
						{ t: 1.5, v: 20, e: "easeOutBounce" },
					],
				},
			}),
			newTimelineItem({ ...plain, clipId: "clip_1", isImage: true }),
		],
		textClips: [
			newTimelineItem({
				...plain,
				clipId: "overlay_0",
				overlayId: "overlay_0",
				box: { posX: 0.1, posY: 0.2, sizeW: 0.3, sizeH: 0.4, rotation: 1 },
				lottieAssetPath:
					"packages/gui_editor_video/assets/lottie_texts/pop.json",
				customText: "Hello",
				fontFamily: "Lexend",
			}),
			newTimelineItem({
				...plain,
				clipId: "overlay_1",
				trimStartSec: 1,
				box: { posX: 0, posY: 0.8, sizeW: 1, sizeH: 0.1, rotation: 0 },
				lottieAssetPath:
					"packages/gui_editor_video/assets/lottie_texts/line.json",
				fontFamily: "Anton",
				captionCues: [
					{ overlayId: "cue_a", offsetStartSec: 0, offsetEndSec: 1, text: "a" },
					{ overlayId: "cue_b", offsetStartSec: 2, offsetEndSec: 3, text: "b" },
				],
			}),
		],
		effectClips: [newTimelineItem({ ...plain, clipId: "effect_0" })],
		filterClips: [
			newTimelineItem({
				...plain,
				clipId: "filter_0",
				filterIntensity: 40,
				tuneValues: { warmness: 12 },
			}),
		],
		audioClips: [
			newTimelineItem({
				...plain,
				clipId: "audio_0",
				audioFilePath: "projects/1/proc/audio/a.m4a",
				audioFilter: "robot",
				audioFadeInSec: 1,
			}),
		],
		videoOverlayClips: [
			newTimelineItem({
				...plain,
				clipId: "overlay_2",
				overlayId: "overlay_2",
				isVideoOverlay: true,
				chromaKeyTransparent: false,
				mediaOverlayPath: "projects/1/proc/clips/overlay_2/0/video.mp4",
				audioFadeOutSec: 0.5,
			}),
		],
		nextOverlayId: 3,
		nextClipId: 2,
		canvasWidth: 1080,
		canvasHeight: 1920,
		linkMode: true,
	},
	"split clip_0 -> clip_1",
);

/**
 * The trip through text drops undefined fields and leaves plain values only, as reading a file
 * does.
 */
const stored = (document: ProjectDocument): StoredMap =>
	JSON.parse(JSON.stringify(projectDocumentToJson(document)));

/**
 * Object.keys alone would also list fields that are undefined; the text leaves them out and keeps
 * the order of the rest.
 */
const keysOf = (map: StoredMap) => Object.keys(JSON.parse(JSON.stringify(map)));

describe("a stored project", () => {
	test("comes back as it was", () => {
		// Numbers must come back unrounded, such as the trim of 0.1 + 0.2, and the date with its
		// milliseconds.
		expect(projectDocumentFromJson(stored(fullProject))).toEqual(fullProject);
	});

	test("keeps boxes and texts beside the clips, one for each caption", () => {
		const { overlays, lottieConfigs } = stored(fullProject);
		// Texts come before video overlays. The caption item starts at 0 with 1 second trimmed, so
		// the cue from 2 to 3 is stored as 1 to 2. The cue from 0 to 1 lies wholly in the trimmed
		// part: its start and end are both 0 - 1 = -1. overlay_2 names no box, so its width is the
		// default one.
		expect(overlays).toMatchObject([
			{ id: "overlay_0", positionDx: 0.1, startSec: 0, endSec: 4 },
			{ id: "cue_a", positionDy: 0.8, startSec: -1, endSec: -1 },
			{ id: "cue_b", positionDy: 0.8, startSec: 1, endSec: 2 },
			{ id: "overlay_2", sizeW: 0.2 },
		]);
		// overlay_2 has no lottieAssetPath and so gets no entry. Each cue brings its own text, but
		// the font of the item it belongs to.
		expect(lottieConfigs).toMatchObject([
			{ id: "overlay_0", customText: "Hello", fontFamily: "Lexend" },
			{ id: "cue_a", customText: "a", fontFamily: "Anton" },
			{ id: "cue_b", customText: "b", fontFamily: "Anton" },
		]);
	});

	test("can be read back whatever its sliders gave", () => {
		const clip = fullProject.videoClips[0] as TimelineItem;
		const uneven = { ...clip, opacity: 33.3, audioVolume: 66.6 };
		// Rounded to the nearest whole number, not cut: cutting would turn 66.6 into 66.
		expect(timelineClipFromJson(timelineClipToJson(uneven))).toMatchObject({
			opacity: 33,
			audioVolume: 67,
		});
	});

	test("writes a plain clip with its own keys only, in their order", () => {
		const clip = newTimelineItem({ ...plain, clipId: "clip_0" });
		// The order counts here too, so a key that moves, or a default that begins to be written,
		// makes this fail.
		expect(keysOf(timelineClipToJson(clip))).toEqual([
			"clipId",
			"startSec",
			"durationSec",
			"trimStartSec",
			"label",
			"contentDurationSec",
			"fps",
			"contentOffsetSec",
			"activeVersion",
			"minStartSec",
			"rowIndex",
		]);
		const empty = stored(snapshotProjectDocument(emptyProject));
		// An empty list of texts and a flag that is false are left out; the reader takes their
		// absence for the same thing.
		expect(empty).not.toHaveProperty("lottieConfigs");
		expect(empty).not.toHaveProperty("isMuted");
	});
});

describe("older files", () => {
	// Built from the stored image clip, so the required fields are there. What `more` holds comes
	// last and replaces them.
	const clip = (clipId: string, more: StoredMap = {}) => ({
		...timelineClipToJson(fullProject.videoClips[1] as TimelineItem),
		clipId,
		...more,
	});
	// Lacks filterClips and nextOverlayId, which sends the reader down its paths for older files.
	// An undefined value in `more` takes a required one away.
	const older = (more: StoredMap): StoredMap => ({
		videoClips: [],
		textClips: [],
		overlays: [],
		nextClipId: 1,
		createdAt: "2023-05-06T07:08:09.123456",
		...more,
	});
	const ids = (items: readonly { clipId: string }[]) =>
		items.map((item) => item.clipId);

	test("kept stickers and their numbers apart", () => {
		const read = projectDocumentFromJson(
			older({
				textClips: [clip("text_0")],
				stickerClips: [clip("sticker_0")],
				nextTextId: 4,
				nextStickerId: 2,
			}),
		);
		expect(ids(read.textClips)).toEqual(["text_0", "sticker_0"]);
		// Without nextOverlayId the two old counters are added, 4 + 2 = 6, so the next number is
		// below neither of them.
		expect(read.nextOverlayId).toBe(6);
		// The text names no zone and is read as local time. Months count from 0 here, so 4 is May,
		// and the digits beyond the milliseconds are dropped.
		expect(read.createdAt).toEqual(new Date(2023, 4, 6, 7, 8, 9, 123));
	});

	test("kept filters among the effects", () => {
		const read = projectDocumentFromJson(
			older({
				effectClips: [
					clip("shake", { effectFilePath: "cache/effects/a.dynamic.hook" }),
					clip("lut", { effectFilePath: "cache/filters/b.cube" }),
					clip("tune"),
				],
			}),
		);
		// With no filterClips in the map, the ending of effectFilePath decides. The clip "tune"
		// has no path at all and so counts as a filter.
		expect(ids(read.effectClips)).toEqual(["shake"]);
		expect(ids(read.filterClips)).toEqual(["lut", "tune"]);
	});

	test("kept videos and pictures over the video among the texts", () => {
		const read = projectDocumentFromJson(
			older({
				textClips: [
					clip("a", { videoOverlayPath: "v.mp4" }),
					clip("b", { imageOverlayPath: "i.png" }),
					clip("c", { mediaOverlayPath: "m.mp4" }),
					clip("d"),
				],
			}),
		);
		expect(ids(read.textClips)).toEqual(["d"]);
		// Clip "c" does not say whether it is a video and is taken for one.
		expect(read.videoOverlayClips).toMatchObject([
			{ clipId: "a", mediaOverlayPath: "v.mp4", isVideoOverlay: true },
			{ clipId: "b", mediaOverlayPath: "i.png", isVideoOverlay: false },
			{ clipId: "c", mediaOverlayPath: "m.mp4", isVideoOverlay: true },
		]);
	});

	test("may hold keyframes, speeds and captions that lack values", () => {
		const stored = clip("a", {
			speedSegments: [{ sourceEndSec: 2 }],
			captionCues: [{ offsetStartSec: 0, offsetEndSec: 1 }],
			keyframeTimes: [2, null, 1],
			keyframes: {
				opacity: [
					{ t: 2, v: 1, e: "easeInQuad" },
					{ t: 1, v: 0.4 },
					{ t: 1, v: 0.5, e: "EaseInQuad" },
					{ t: "3", v: 1 },
					{ t: 3, v: null },
					"none",
				],
				rotation: [],
			},
		});
		// A missing speed becomes 1, and the times are sorted with the null dropped. Of two
		// opacity keyframes at 1 the later in the list wins, 0.5 over 0.4. Entries whose time or
		// value is no number are left out, the text "3" included.
		expect(timelineClipFromJson(stored)).toMatchObject({
			speedSegments: [{ sourceEndSec: 2, speed: 1 }],
			captionCues: [{ overlayId: "", text: "" }],
			keyframeTimes: [1, 2],
			keyframes: {
				opacity: [
					{ t: 1, v: 0.5 },
					{ t: 2, v: 1, e: "easeInQuad" },
				],
			},
		});
	});

	test.each([
		["a document without its next clip id", older({ nextClipId: undefined })],
		["a clip without its start", older({ videoClips: [{ clipId: "clip_0" }] })],
		[
			"a text in place of a number",
			older({ textClips: [clip("a", { opacity: "1" })] }),
		],
		["overlays that are no list", older({ overlays: {} })],
		["a date that is none", older({ createdAt: "yesterday" })],
	])("fail on %s", (_, map) => {
		// Every case must end in a TypeError, whether a field is absent, has the wrong type or
		// holds a text that can't be parsed.
		expect(() => projectDocumentFromJson(map)).toThrow(TypeError);
	});
});

test("equality ignores labels and dates only", () => {
	// Writing and reading the first clip gives a new object with the same values, so equality
	// can't stop at identity and has to compare what is inside.
	const withClip = (change: object): ProjectDocument => ({
		...fullProject,
		videoClips: fullProject.videoClips.with(0, {
			...timelineClipFromJson(
				timelineClipToJson(fullProject.videoClips[0] as TimelineItem),
			),
			...change,
		}),
	});
	const equal = (other: ProjectDocument) =>
		projectDocumentEquals(fullProject, other);
	expect(
		equal({ ...withClip({}), description: "x", createdAt: new Date(0) }),
	).toBe(true);
	// A difference deep inside one item must count: speed 1 for 2 here, then a time of 1.6 for
	// 1.5, then an emptied list of faces.
	expect(
		equal(withClip({ speedSegments: [{ sourceEndSec: 8, speed: 1 }] })),
	).toBe(false);
	expect(equal(withClip({ keyframeTimes: [0, 1.6] }))).toBe(false);
	expect(
		equal(withClip({ faceBlurConfig: { blurRadius: 3, targetFaces: [] } })),
	).toBe(false);
	expect(equal({ ...fullProject, canvasWidth: undefined })).toBe(false);
	// The cast is needed because this box lacks all fields but posX. Its 0 against the stored 0.1
	// is enough to make the projects differ.
	const moved = { ...fullProject.textClips[0], box: { posX: 0 } } as never;
	expect(
		equal({ ...fullProject, textClips: fullProject.textClips.with(0, moved) }),
	).toBe(false);
});
