/*
 * Drives an open editing session in a real browser, from a stored project to an exported film, on
 * an engine whose tracks, clips and volume can be read back. Each test begins on a new project of
 * its own, with one main clip of 10 seconds. Tests change it through the session, then check the
 * project's state, its undo steps and what reached the engine. State changes at once while the
 * engine follows later, so checks on the engine are often polled.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import { ProjectInUseError } from "../../../project/projectLock.ts";
import { newTimelineItem } from "../../../project/timelineItem.ts";
import { busy } from "../../../ui/overlay/busy.ts";
import { followedEdits } from "../../editUi.ts";
import { PickedClipError } from "../media/pickedClipError.ts";
import { undo } from "../playAndUndo.ts";
import { createVideoProject } from "../session/createVideoProject.ts";
import { EditorSession } from "../session/editorSession.ts";
import { spans } from "../timeline/timelineFixtures.ts";
import { deleteItem } from "../tools/deleteItem.ts";
import { duplicateItem } from "../tools/duplicateItem.ts";
import { splitMedia } from "../tools/splitMedia.ts";
import { RecordingEngine } from "./recordingEngine.testing.ts";

let engine: RecordingEngine;
let session: EditorSession;
let folder: string;

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
});

beforeEach(async () => {
	engine = new RecordingEngine();
	folder = await createVideoProject(new File(["a"], "a.mov"), engine);
	session = await EditorSession.open(folder, engine);
});

// Some tests close the session themselves and some put a reopened one in its place, so this may be
// a second close of the same session, which has to do nothing.
afterEach(() => session.close());

/**
 * One shape serves for filters, effects and audio alike, since the tests only look at its id and
 * its times.
 */
const filter = (clipId: string, startSec: number, durationSec: number) =>
	newTimelineItem({ clipId, label: "", startSec, durationSec, fps: 0 });

test("a project of an older form opens without gaps, with a canvas and all items", async () => {
	// An open project is locked, so without this close the second `open` below would fail with
	// ProjectInUseError. It also lets the last save finish before the state file is overwritten.
	await session.close();
	const clip = (clipId: string, startSec: number) => ({
		clipId,
		label: clipId,
		startSec,
		durationSec: 2,
		trimStartSec: 0,
		contentDurationSec: 10,
		fps: 30,
		contentOffsetSec: 0,
		sourceWidth: 1081,
		sourceHeight: 1920,
	});
	const box = { positionDx: 0.1, positionDy: 0.2, sizeW: 0.3, sizeH: 0.4 };
	// The first clip ends at 2 and the second starts at 2.04, which leaves a gap of 0.04 seconds.
	// No canvas size is given, the .cube look is listed among the effects, and the sticker's place
	// is kept apart in `overlays`, joined by its id.
	const snapshot = {
		videoClips: [clip("clip_0", 0), clip("clip_1", 2.04)],
		textClips: [],
		stickerClips: [
			{ ...clip("s", 1), overlayId: "s", stickerAssetPath: "assets/s.png" },
		],
		effectClips: [{ ...clip("f", 0), effectFilePath: "cache/filters/f.cube" }],
		overlays: [{ id: "s", ...box, rotation: 0, startSec: 1, endSec: 3 }],
		nextTextId: 2,
		nextStickerId: 1,
		nextClipId: 2,
		createdAt: "2024-05-01T10:00:00.000",
	};
	const dates = {
		createdAt: snapshot.createdAt,
		updatedAt: snapshot.createdAt,
	};
	await writeLocalFile(
		`${folder}proc/project_state.json`,
		JSON.stringify({ ...dates, snapshots: [snapshot], historyIndex: 0 }),
	);
	session = await EditorSession.open(folder, engine);
	const project = session.project.value;
	// The second clip moves from [2.04, 4.04] to [2, 4] and keeps its length.
	expect(spans(project.videoClips)).toEqual({ clip_0: [0, 2], clip_1: [2, 4] });
	// The canvas comes from the clips' source size, with the odd width 1081 brought down to the
	// even 1080.
	expect(project).toMatchObject({ canvasWidth: 1080, canvasHeight: 1920 });
	expect(project.filterClips).toHaveLength(1);
	expect(engine.tracks).toMatchObject([{ type: "sticker", posX: 0.1 }]);
	// The old form counts texts and stickers apart; now both draw on one series, which has to go
	// on above the old counters.
	expect(session.takeId("overlay")).toBe("overlay_3");
	expect(session.canUndo.value).toBe(false);
});

test("no picture shows old media with the crop of those that take their place", async () => {
	const seen: string[] = [];
	const mutate = engine.compositorStackMutate;
	engine.compositorStackMutate = (change) => {
		mutate(change);
		// Notes which media the engine has open each time its stack changes. A crop sent before
		// the new media is opened would leave the old path in this list.
		seen.push(engine.edl.clips[0]?.path ?? "");
	};
	const [{ path } = { path: "" }] = engine.edl.clips;
	await session.edit("replace", (project) => ({
		...project,
		videoClips: project.videoClips.map((clip) => ({
			...clip,
			activeVersion: 1,
			canvasTransform: { ...clip.canvasTransform, cropLeft: 0.5 },
		})),
	}));
	// Proves that the crop did arrive, so the next check can't pass merely because nothing was
	// sent.
	expect(engine.tracks).toMatchObject([{ cropLeft: 0.5 }]);
	expect(seen).not.toContain(path);
});

test("a panel's changes show at once and are kept or taken back as one", async () => {
	// Replaces the whole audio track, so repeated calls leave one item with the latest volume.
	const volume = (audioVolume: number) =>
		session.change((project) => ({
			...project,
			audioClips: [{ ...filter("audio_0", 0, 2), audioVolume }],
		}));
	session.beginTrial();
	volume(10);
	volume(20);
	await expect.poll(() => engine.tracks).toMatchObject([{ audioVolume: 20 }]);
	await session.dropTrial();
	await expect.poll(() => engine.tracks).toEqual([]);
	// Changes within a trial are not committed, so a dropped one leaves no undo step behind.
	expect(session.canUndo.value).toBe(false);
	session.beginTrial();
	volume(30);
	// Something else ends meanwhile: it is a step of its own, beneath.
	await session.edit("effect", (project) => ({
		...project,
		effectClips: [filter("effect_0", 0, 1)],
	}));
	// The steps are now: the start, the effect alone, then the effect with the audio. `edit`
	// stored the state beneath the trial, so the effect's step has no audio in it, and the first
	// undo takes away the volume only.
	await session.keepTrial("audio volume audio_0");
	await session.undo();
	expect(session.project.value).toMatchObject({
		audioClips: [],
		effectClips: [{ clipId: "effect_0" }],
	});
	await session.undo();
	expect(session.project.value.audioClips).toEqual([]);
	expect(session.canUndo.value).toBe(false);
});

test("a drag keeps what came in meanwhile, and linked items follow at its end", async () => {
	await session.playback.seek(4);
	// Cuts the clip into [0, 4] and [4, 10]. The filter added next starts at 5, one second into
	// the second piece.
	await session.splitAtPlayhead();
	await session.edit(undefined, (project) => ({
		...project,
		linkMode: true,
		filterClips: [filter("filter_0", 5, 1)],
	}));
	const drag = session.dragItem("clip_0");
	drag.trimEndTo(1);
	// Arrives between two moves of the finger. Later moves must build on the project as it is
	// then; one remembered from the start of the drag would lose this audio.
	session.change((project) => ({
		...project,
		audioClips: [filter("audio_0", 0, 2)],
	}));
	drag.trimEndTo(2);
	drag.trimEndTo(3);
	// Linked items wait for the end of the drag, although the clip's end has already moved.
	expect(spans(session.project.value.filterClips)).toEqual({
		filter_0: [5, 6],
	});
	await drag.end();
	const { videoClips, filterClips, audioClips } = session.project.value;
	// The first piece now ends at 3 instead of 4, so the second moves from [4, 10] to [3, 9] and
	// the filter goes along by the same second, from 5 to 4.
	expect(spans(videoClips)).toEqual({ clip_0: [0, 3], clip_1: [3, 9] });
	expect(spans(filterClips)).toEqual({ filter_0: [4, 5] });
	expect(audioClips).toHaveLength(1);
});

const settings = {
	resolution: "p720",
	fps: "fps30",
	bitrate: "mbps5",
} as const;

test("what is chosen stays so through undo and redo, where it is there", async () => {
	const { selectedId } = session;
	const add = (clipId: string) =>
		session.edit(`add ${clipId}`, (project) => ({
			...project,
			audioClips: [...project.audioClips, filter(clipId, 0, 1)],
		}));
	await add("audio_8");
	await add("audio_9");
	session.selectTimelineItem("audio_8");
	await session.undo();
	await session.redo();
	expect(selectedId.value).toBe("audio_8");
	// The first undo takes away audio_9, the second the selected audio_8. A selection whose item
	// is gone is cleared, so that no tool works on a missing item.
	await session.undo();
	await session.undo();
	expect(selectedId.value).toBeUndefined();
});

test("edits during an export reach the engine when it has ended", async () => {
	let finish = () => {};
	// Holds the export open until `finish` is called, which makes room for an edit in the middle
	// of it.
	const exporting = new Promise<void>((resolve) => {
		finish = resolve;
	});
	engine.startCompositorExport = vi.fn(() => exporting);
	const film = session.exportTimeline(settings);
	await expect.poll(() => engine.startCompositorExport).toHaveBeenCalled();
	// This await must not wait for the export: `finish` is only called further down, so the test
	// would hang.
	await session.edit(undefined, (project) => ({
		...project,
		audioClips: [filter("audio_0", 0, 2)],
	}));
	expect(engine.tracks).toEqual([]);
	finish();
	expect(await film).toBe(`${folder}proc/export_final.mp4`);
	expect(engine.tracks).toHaveLength(1);

	// A failure of the engine has to reach the caller with its own message.
	engine.startCompositorExport = () => Promise.reject(new Error("no space"));
	await expect(session.exportTimeline(settings)).rejects.toThrow("no space");
});

test("a text without words asks for them on the picture, but not in the film", async () => {
	const lottieAssetPath =
		"packages/gui_editor_video/assets/lottie_texts/static.json";
	await session.addText({ lottieAssetPath, customText: "", label: "Text" });
	const words = () =>
		engine.tracks.flatMap((it) => (it.type === "text" ? it.customText : []));
	await expect.poll(words).toEqual(["Type your text"]);
	// Stays undefined if the engine is never asked to export, which differs from an export without
	// texts.
	let exported: string[] | undefined;
	engine.startCompositorExport = async () => {
		// Read at the moment the export starts, because the preview may get its placeholder back
		// afterwards.
		exported = words();
	};
	await session.exportTimeline(settings);
	// An empty list means that the text has no track at all; a track with empty words would give
	// one empty string.
	expect(exported).toEqual([]);
});

test("no film is made without a text or look whose file can't be read", async () => {
	engine.startCompositorExport = vi.fn(async () => {});
	const glow = { effectFilePath: "effects/no_such.glsl", label: "Glow" };
	await session.edit("effect", (project) => ({
		...project,
		effectClips: [{ ...filter("effect_0", 0, 2), ...glow }],
	}));
	expect(await session.sync.findUnreadable()).toEqual(["Glow"]);
	// The error names the item by its label, so the user can tell which one to replace or remove.
	await expect(session.exportTimeline(settings)).rejects.toThrow("Glow");
	expect(engine.startCompositorExport).not.toHaveBeenCalled();
});

test("an export that has not begun when its project is closed never begins", async () => {
	engine.startCompositorExport = vi.fn(async () => {});
	// The expectation is attached before the close, so the rejection already has a handler when it
	// comes. Awaited only after the close, it could count as unhandled.
	const film = expect(session.exportTimeline(settings)).rejects.toThrow();
	await session.close();
	await film;
	expect(engine.startCompositorExport).not.toHaveBeenCalled();
});

test("a muted project stays silent after an undo and a reopening", async () => {
	await session.setLinkMode(true);
	session.toggleMute();
	expect(engine.volume).toBe(0);
	// Muting is written into all steps of the history, so the older state that comes back is
	// silent too.
	await session.undo();
	expect(engine.volume).toBe(0);
	await session.close();
	expect(engine.volume).toBe(1);
	// After the close a toggle must neither touch the engine, which may be showing another
	// project, nor be stored: the project is still muted when it opens again.
	session.toggleMute();
	expect(engine.volume).toBe(1);

	session = await EditorSession.open(folder, engine);
	expect(session.project.value.isMuted).toBe(true);
	expect(engine.volume).toBe(0);
});

test("clips added at once follow each other as they were picked", async () => {
	const canvas = new OffscreenCanvas(2000, 1500);
	canvas.getContext("2d");
	const photo = new File([await canvas.convertToBlob()], "slow.png");
	const video = new File(["a video"], "quick.mov");
	// Both are started without waiting for the first, so their preparation overlaps.
	await Promise.all([photo, video].map((file) => session.addMainClip(file)));
	expect(Object.keys(spans(session.project.value.videoClips))).toEqual([
		"clip_0",
		"clip_1",
		"clip_2",
	]);

	// What was picked together comes and goes together.
	const empty = new File([], "empty.png");
	const pick = [photo, empty, video];
	// From here on videos fail too, so of the three picked files only the photo can be added.
	engine.compositorProbe = async () => {
		throw new Error("not a video");
	};
	const leftOut = vi.fn();
	expect(await session.addMainClips(pick, leftOut)).toEqual(["clip_3"]);
	expect(leftOut).toHaveBeenCalledTimes(2);
	// Picked alone, a bad file rejects instead of being reported through a callback.
	await expect(session.addMainClip(empty)).rejects.toThrow(PickedClipError);
	// One undo goes from four clips back to three, so the failed pick before it left no step of
	// its own.
	await session.undo();
	expect(session.project.value.videoClips).toHaveLength(3);
});

test("a project has only one editor at a time, and keeps its last clip", async () => {
	await expect(EditorSession.open(folder, engine)).rejects.toThrow(
		ProjectInUseError,
	);
	// The only clip can't be deleted, so the main track never becomes empty this way.
	await session.deleteTimelineItem("clip_0");
	expect(session.project.value.videoClips).toHaveLength(1);
});

test("on a slow phone every tap counts, while a small sign turns and nothing darkens", async () => {
	// Stands for an engine that takes 150 ms over each seek and each opening of the timeline.
	const follow = () => new Promise<void>((done) => setTimeout(done, 150));
	Object.assign(engine, { compositorOpenEdl: follow, compositorSeek: follow });
	const darkened = vi.fn();
	const signed = vi.fn();
	const endings = [
		busy.listen(() => busy.shown && darkened()),
		followedEdits.listen(signed),
	];
	await session.playback.seek(5);
	// Starting from one clip, the split makes two, the copy three and the deletion two; the undo
	// then brings back the third.
	for (const tool of [splitMedia, duplicateItem, deleteItem])
		await tool.run(session);
	undo(session);
	await follow();
	expect(session.project.value.videoClips).toHaveLength(3);
	expect(signed).not.toHaveBeenCalled();

	session.selectTimelineItem("clip_0");
	Object.assign(engine, {
		compositorOpenEdl: () => new Promise((done) => setTimeout(done, 900)),
	});
	// Thirty taps start at once, none waiting for the one before, while each opening takes 900 ms.
	const taps = Array.from({ length: 30 }, () => duplicateItem.run(session));
	await expect.poll(() => followedEdits.value).toBeGreaterThan(0);
	await Promise.all(taps);
	const ids = session.project.value.videoClips.map(({ clipId }) => clipId);
	// Three clips and thirty copies make 33. Counting distinct ids shows that no tap was lost and
	// no id was given twice.
	expect(new Set(ids).size).toBe(33);
	expect(session.selectedId.value).toBe(ids.at(-1));
	// The count must come back to zero, or the sign would go on turning.
	expect(followedEdits.value).toBe(0);
	for (const end of endings) end();
	expect(darkened).not.toHaveBeenCalled();
});
