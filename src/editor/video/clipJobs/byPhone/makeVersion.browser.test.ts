/*
 * Tests how version jobs behave while the user goes on editing: cutting, undoing, deleting,
 * replacing media, cancelling or closing the project. Every test gets a fresh project with a
 * four-second film as `clip_0`. Most jobs write a short text instead of a film, so that reading a
 * clip's file tells which job made it, and gates hold a job at a chosen moment while the test
 * edits. Results are checked through the clips, the files on disk, the undo steps, the pending
 * jobs and the noted ends.
 */
import { afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import { openMedia } from "../../../../../engine/media/openMedia.ts";
import { makeVideo, numberIn } from "../../../../../engine/media/testVideo.ts";
import { jobEnds, noteTold } from "../../../../jobs/jobEnds.ts";
import {
	listLocalFiles,
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { steadyingPathOf } from "../../../../project/clips/steadyingFile.ts";
import { setProcessingPixelBudget } from "../../../../project/clips/videoInfo.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { RecordingEngine } from "../../film/recordingEngine.testing.ts";
import { createVideoProject } from "../../session/createVideoProject.ts";
import { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { surroundClip } from "../byServer/surroundClip.ts";
import { pendingJobs } from "../pendingJobs.ts";
import { resumeJobs } from "../resumeJobs.ts";
import { changePictures } from "./changePictures.ts";
import { makeVersion, type VersionJob } from "./makeVersion.ts";
import { stabilizeVideo } from "./stabilizeVideo.ts";

let session: EditorSession;
let film: File;

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	film = await makeVideo({ seconds: 4 });
});

beforeEach(async () => {
	// What the test before has left unsaid.
	jobEnds.value.forEach(noteTold);
	const engine = new RecordingEngine();
	engine.probed = { ...engine.probed, duration: 4 };
	session = await EditorSession.open(
		await createVideoProject(film, engine),
		engine,
	);
});

// Some tests close the session and put a reopened one in the variable; this closes whichever is
// there last.
afterEach(() => session.close());

const clips = () => session.project.value.videoClips;
const pathOf = (clip: TimelineItem | undefined) =>
	new ItemFiles(session.projectFolder).mediaPath(clip as TimelineItem);
const textOf = async (clip: TimelineItem | undefined) =>
	(await openLocalFile(pathOf(clip))).text();
const filesOf = () => listLocalFiles(`${session.projectFolder}proc/clips/`);

/** Closed until somebody opens it. */
function gate() {
	let resolve = () => {};
	const promise = new Promise<void>((open) => {
		resolve = open;
	});
	return { promise, resolve };
}

/** A job that writes a text instead of a film, once it may. */
function writing(text: string, when: Promise<unknown> = Promise.resolve()) {
	const job: VersionJob = {
		clipIds: ["clip_0"],
		tool: "deNoise",
		title: "Denoise",
		make: async ({ to }) => {
			// Holding this promise back keeps the job running, with its version folder already
			// chosen but nothing written.
			await when;
			await writeLocalFile(to, text);
		},
	};
	return job;
}

test("what was painted around a clip that shows something else by now lies with what the user has saved", async () => {
	const path = `${session.projectFolder}around_1.png`;
	await writeLocalFile(path, "painted");
	const area = { left: 0, top: -0.5, width: 1, height: 2 };
	const again = { around: { area, content: "another film", path } };
	await surroundClip(session, { clipIds: ["clip_0"], again });
	const [end] = jobEnds.value;
	// The result has moved out of the project's folder, and the user is told its new place.
	expect(end?.path).toMatch(/^projects\/edit\//);
	expect(await (await openLocalFile(end?.path ?? "")).text()).toBe("painted");
	expect(listLocalFiles(session.projectFolder)).not.toContain(path);
});

test("pictures of a part of a clip are changed, and all pieces of it show them", async () => {
	await session.playback.seek(1);
	const before = clips()[0];
	const seen: number[] = [];
	const done = changePictures(session, {
		clipId: "clip_0",
		tool: "eraser",
		title: "Eraser",
		range: [1, 2],
		change: async (picture, timeSec) => {
			// Cuts the clip at the playhead, at 1 second, while the job is already running, so the
			// result has to reach a piece that did not exist when it began.
			if (!seen.length) await session.splitAtPlayhead();
			// Turns the time into a picture number at 30 a second: 1 second gives 30.
			seen.push(Math.round(timeSec * 30));
			const canvas = new OffscreenCanvas(picture.width, picture.height);
			const context = canvas.getContext("2d");
			context?.drawImage(picture, 0, 0);
			// Its upper half is covered.
			context?.fillRect(0, 0, picture.width, picture.height / 2);
			return canvas.transferToImageBitmap();
		},
	});
	await done;
	// The range's end is exclusive: 1 to 2 seconds gives the pictures 30 to 59.
	expect(seen).toEqual(Array.from({ length: 30 }, (_, i) => 30 + i));
	expect(clips()).toHaveLength(2);
	for (const clip of clips()) {
		const media = await openMedia(await openLocalFile(pathOf(clip)));
		expect(media.info.hasAudio).toBe(true);
		const pictures = media.pictures();
		// The pictures on both sides of each border: 29 and 60 must be untouched, 30 and 59
		// changed.
		for (const [number, isCovered] of [
			[29, false],
			[30, true],
			[59, true],
			[60, false],
		] as const) {
			const picture = await pictures?.frameAt(number / 30);
			// Reads the number from a strip 80 pixels high. The lower strip shows that the right
			// picture is there; the upper one reads 0 where it was covered.
			const half = async (top: number) =>
				numberIn(
					await createImageBitmap(
						picture?.image as VideoFrame,
						0,
						top,
						320,
						80,
					),
				);
			expect(await half(100)).toBe(number);
			expect(await half(0)).toBe(isCovered ? 0 : number);
			picture?.close();
		}
		pictures?.close();
		media.close();
	}
	// The new version is the later step, so it goes first; the second undo takes back the cut.
	await session.undo();
	expect(clips()[0]).toMatchObject({ activeVersion: 0 });
	await session.undo();
	expect(clips()).toEqual([before]);
});

test("a job that a closed page has ended goes on when the project opens again", async () => {
	const { engine, projectFolder } = session;
	await session.playback.seek(2);
	const ended = stabilizeVideo(session, {
		clipIds: ["clip_0"],
		again: { strength: 80 },
	});
	// The job must be on record before the project closes, or there would be nothing to resume.
	await expect
		.poll(() => pendingJobs(projectFolder))
		.toMatchObject([{ tool: "stabilize" }]);
	await session.splitAtPlayhead();
	await session.close();
	await ended;
	session = await EditorSession.open(projectFolder, engine);
	// The cut was kept, but neither piece has a new version yet.
	expect(clips().map(({ activeVersion }) => activeVersion)).toEqual([0, 0]);
	await resumeJobs(session);
	await expect
		.poll(() => clips().map((clip) => session.sync.steadinessOf(clip)))
		.toEqual([80, 80]);
	await expect.poll(() => pendingJobs(projectFolder)).toEqual([]);

	// What a damaged file has lost of it is found out again.
	for (const clip of clips())
		await writeLocalFile(steadyingPathOf(pathOf(clip)), '{"strength": 80, "mo');
	await session.close();
	session = await EditorSession.open(projectFolder, engine);
	await resumeJobs(session);
	await expect
		.poll(() => clips().map((clip) => session.sync.steadinessOf(clip)))
		.toEqual([50, 50]);
});

test("work that a closed film leaves behind touches nothing of what has come since", async () => {
	const { engine, projectFolder } = session;
	const { promise, resolve } = gate();
	const began = gate();
	const { make, ...job } = writing("late", promise);
	const late = makeVersion(session, {
		...job,
		// Tells the test that `make` has been entered, then runs the real one, which waits at the
		// other gate.
		make: (...args) => {
			began.resolve();
			return make(...args);
		},
	});
	await began.promise;
	const closed = session;
	await session.close();
	// On a closed session the job is just noted for later; `make` isn't called.
	expect(await makeVersion(closed, writing("too late"))).toBe(false);

	session = await EditorSession.open(projectFolder, engine);
	await session.replaceItemMedia("clip_0", new File(["new"], "new.mp4"));
	// Taken after the replacement, so that files left by the late job would show up as a
	// difference.
	const replaced = filesOf();
	resolve();
	expect(await late).toBe(false);
	expect(await textOf(clips()[0])).toBe("new");
	expect(filesOf()).toEqual(replaced);
	// The note stays because the session was closed, so the work can go on at the next opening.
	expect(await pendingJobs(projectFolder)).toMatchObject([{ tool: "deNoise" }]);
});

test("what was cancelled, has failed or is for other media leaves nothing", async () => {
	const before = filesOf();
	const { promise: isSlow, resolve: goOn } = gate();
	const cancelled = makeVersion(session, writing("a", isSlow));
	await expect.poll(() => session.jobs.running.value.length).toBe(1);
	session.jobs.running.value[0]?.cancel();
	goOn();
	// A cancelled job resolves, whereas the failing one below rejects with its own error.
	await cancelled;
	const failing = Promise.reject(new Error("No"));
	// The job only turns to it once its files are ready.
	failing.catch(() => {});
	await expect(makeVersion(session, writing("b", failing))).rejects.toThrow(
		"No",
	);
	expect(filesOf()).toEqual(before);

	const { promise, resolve } = gate();
	const began = gate();
	const { make, ...job } = writing("c", promise);
	const late = makeVersion(session, {
		...job,
		make: (...args) => {
			began.resolve();
			return make(...args);
		},
	});
	await began.promise;
	// The job began with the old media. Its result no longer fits what the clip shows, so its
	// folder is deleted.
	await session.replaceItemMedia("clip_0", new File(["new"], "new.mp4"));
	const replaced = filesOf();
	resolve();
	await late;
	expect(await textOf(clips()[0])).toBe("new");
	expect(filesOf()).toEqual(replaced);
	// Unlike after closing, the note is gone: this session is still open, and the job is over.
	expect(await pendingJobs(session.projectFolder)).toEqual([]);
});

test("what was undone while a job ran can be done again, and shows what it has made", async () => {
	const { promise, resolve } = gate();
	const done = makeVersion(session, writing("clear", promise));
	await session.playback.seek(2);
	// The cut is made and taken back while the job waits, so the second piece exists only in a
	// step that a redo leads to.
	await session.splitAtPlayhead();
	await session.undo();
	resolve();
	await done;
	expect(await Promise.all(clips().map(textOf))).toEqual(["clear"]);
	await session.redo();
	// The piece that the redo brings back has its own copy of the result.
	expect(await Promise.all(clips().map(textOf))).toEqual(["clear", "clear"]);
	await session.undo();
	await session.undo();
	expect(clips()).toMatchObject([{ activeVersion: 0 }]);
});

test("a clip that was deleted while a job ran comes back with its result, which the user hears of", async () => {
	await session.addMainClip(new File(["other"], "other.mp4"));
	const { promise, resolve } = gate();
	const done = makeVersion(session, writing("clear", promise));
	// This one only begins when the clip is gone.
	const next = makeVersion(session, { ...writing("bright"), tool: "eraser" });
	await session.deleteTimelineItem("clip_0");
	resolve();
	await Promise.all([done, next]);
	// Both results went into steps before the deletion, so the timeline now looks as if nothing
	// had come.
	expect(await Promise.all(clips().map(textOf))).toEqual(["other"]);
	const told = jobEnds.value.map(({ featureName }) => featureName);
	// Each end is noted because the step it went into wasn't the one in sight.
	expect(told).toEqual(["deNoise", "eraser"]);
	jobEnds.value.forEach(noteTold);
	// Undoing the deletion shows the later result, one more undo the earlier one.
	for (const text of ["bright", "clear"]) {
		await session.undo();
		expect(await Promise.all(clips().map(textOf))).toEqual([text, "other"]);
	}
	await session.undo();
	expect(clips()[0]).toMatchObject({ activeVersion: 0 });
	// Three redos: the first result, the second, and the deletion again.
	for (let step = 0; step < 3; step++) await session.redo();
	expect(await Promise.all(clips().map(textOf))).toEqual(["other"]);
});

test("two jobs for one clip both count", async () => {
	const { promise, resolve } = gate();
	const add = (tool: "eraser" | "deNoise", text: string) => ({
		...writing(text),
		tool,
		make: async ({ from, to }: { from: string; to: string }) => {
			// The first job waits at the gate while the second could finish at once, yet the order
			// of the calls must hold.
			if (tool === "eraser") await promise;
			// The end of the file that the clip shows now. The second job finds " slow" there and
			// adds " quick", which proves that it built on the first result.
			const old = await (await openLocalFile(from)).slice(-8).text();
			await writeLocalFile(to, old + text);
		},
	});
	const jobs = [
		makeVersion(session, add("eraser", " slow")),
		makeVersion(session, add("deNoise", " quick")),
	];
	resolve();
	await Promise.all(jobs);
	expect(await textOf(clips()[0])).toMatch(/slow quick$/);
	await session.undo();
	// Each job is an undo step of its own, so the first result remains.
	expect(await textOf(clips()[0])).toMatch(/slow$/);
});
