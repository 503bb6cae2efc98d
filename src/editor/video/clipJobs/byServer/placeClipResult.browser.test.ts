/*
 * Places made results in a session and checks what the film shows before and after undo and redo.
 * The media are small text files, so joining their texts tells which version each clip shows:
 * "filmed" is the source, "smooth" a result. `beginJob` copies a clip's media as what was sent and
 * fills the shared `job`, the test then edits the film, and `place` puts the result in. Every test
 * starts with a new project of one film, `clip_0`.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import type { FilmPart } from "../../../../jobs/appJob.ts";
import {
	copyLocalFile,
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../../project/clips/videoInfo.ts";
import { changeItem } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { RecordingEngine } from "../../film/recordingEngine.testing.ts";
import { createVideoProject } from "../../session/createVideoProject.ts";
import { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { trimItemEnd, trimItemStart } from "../../timeline/edits/trimItem.ts";
import { partInUse } from "../../timeline/times/filmPart.ts";
import { type ClipJob, placeClipResult } from "./placeClipResult.ts";

const engine = new RecordingEngine();
let session: EditorSession;
let job: ClipJob;

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
});

beforeEach(async () => {
	// The engine is shared by all tests and some change this length, so it is set anew each time.
	engine.probed = { ...engine.probed, duration: 10 };
	const film = new File(["filmed"], "film.mp4");
	session = await EditorSession.open(
		await createVideoProject(film, engine),
		engine,
	);
	// Vitest calls the returned function after the test. It reads `session` only then, so a
	// session that was reopened meanwhile is the one that gets closed.
	return () => session.close();
});

const clips = () => session.project.value.videoClips;

const textOf = async (clip: TimelineItem) => {
	const path = new ItemFiles(session.projectFolder).mediaPath(clip);
	return (await openLocalFile(path)).text();
};

/** What the film shows, clip by clip. */
const shown = async () => (await Promise.all(clips().map(textOf))).join();

/** What the server was given of a clip, and has made of it. */
async function beginJob(part?: FilmPart, index = 0): Promise<void> {
	const { projectFolder } = session;
	const jobId = crypto.randomUUID();
	const path = `jobs/${jobId}/video.mp4`;
	const clip = clips()[index] as TimelineItem;
	// `placeClipResult` finds the pieces by comparing the content of their media with this copy,
	// not by clip id alone.
	await copyLocalFile(new ItemFiles(projectFolder).mediaPath(clip), path);
	const outputPath = `jobs/${jobId}/result.mp4`;
	await writeLocalFile(outputPath, "smooth");
	job = {
		jobId,
		featureName: "fpsIncrease",
		outputPath,
		route: "/video/interpolate",
		options: {},
		files: { video: { path, part } },
		owner: { kind: "clip", projectFolder, clipIds: [clip.clipId] },
		startedAt: Date.now(),
		state: "stored",
	};
}

const place = () => placeClipResult(session, job);

test("a clip that was deleted comes back with the result, and nothing that was undone is lost", async () => {
	await beginJob();
	await session.addMainClip(new File(["other"], "other.mp4"));
	await session.deleteTimelineItem("clip_0");
	expect(await shown()).toBe("other");
	// The steps are "filmed", "filmed,other" and "other". The result goes in behind the second,
	// the nearest that still has the clip, so the deletion stays the last step and the film looks
	// the same as before.
	await place();
	expect(await shown()).toBe("other");
	await session.undo();
	expect(await shown()).toBe("smooth,other");
	await session.undo();
	expect(await shown()).toBe("filmed,other");
	for (const after of ["smooth,other", "other"]) {
		await session.redo();
		expect(await shown()).toBe(after);
	}
	expect(session.canRedo.value).toBe(false);
});

test("what no undo leads to any more lies among the user's saved films, once", async () => {
	await beginJob();
	await session.addMainClip(new File(["other"], "other.mp4"));
	await session.deleteTimelineItem("clip_0");
	// So many steps push every one that shows `clip_0` out of the history. Each label differs, so
	// each edit really changes the project.
	for (let edits = 0; edits < 50; edits++)
		await session.edit("rename", (project) =>
			changeItem(project, "clip_1", (clip) => ({ ...clip, label: `${edits}` })),
		);
	const path = await place();
	expect(path).toMatch(/^projects\/videoEdit\/\d+\.mp4$/);
	expect(await (await openLocalFile(path as string)).text()).toBe("smooth");
	// The path is derived from the job itself, so placing it again gives the same file and not a
	// second one.
	expect(await place()).toBe(path);
	expect(await shown()).toBe("other");
});

test("steps that were taken back when a result comes are still there, and have it", async () => {
	await session.addMainClip(new File(["other"], "other.mp4"));
	await beginJob();
	await session.undo();
	// The new step comes right behind the current one and the result is carried into the step
	// ahead: "filmed", "smooth", "smooth,other".
	await place();
	expect(await shown()).toBe("smooth");
	await session.redo();
	expect(await shown()).toBe("smooth,other");
	await session.undo();
	await session.undo();
	expect(await shown()).toBe("filmed");
});

test("a result comes once, also when the app was closed before it could forget the job", async () => {
	await beginJob();
	await place();
	await session.close();
	session = await EditorSession.open(session.projectFolder, engine);
	// The result's content is already found in a step, so its path is returned and no step is
	// added. That a single undo reaches the start proves it.
	expect(await place()).toBeDefined();
	expect(await shown()).toBe("smooth");
	await session.undo();
	expect(await shown()).toBe("filmed");
	expect(session.canUndo.value).toBe(false);
});

test("a photo in a film stays one with what was made of it, unless that moves", async () => {
	const canvas = new OffscreenCanvas(8, 8);
	// A browser may refuse to encode a canvas that never had a context, so one is requested though
	// nothing is drawn.
	canvas.getContext("2d");
	await session.addMainClip(
		new File([await canvas.convertToBlob()], "photo.png"),
	);
	const before = clips()[1];
	await beginJob(undefined, 1);
	const moving = job;
	// The ending decides how a result is stored: a png stays a picture with the photo's duration,
	// an mp4 is measured as a film.
	const outputPath = moving.outputPath.replace("mp4", "png");
	await copyLocalFile(moving.outputPath, outputPath);
	job = { ...moving, outputPath };
	await place();
	expect(await shown()).toBe("filmed,smooth");
	expect(clips()[1]).toMatchObject({
		...{ isImage: true, durationSec: before?.durationSec },
	});
	await session.undo();
	expect(clips()[1]).toEqual(before);

	// The undone step still holds "smooth", copied from this very file. Without new content the
	// job would count as placed already.
	await writeLocalFile(moving.outputPath, "waving");
	job = moving;
	await place();
	expect(await shown()).toBe("filmed,waving");
	expect(clips()[1]).toMatchObject({ isImage: false, durationSec: 10 });
	await session.undo();
	expect(clips()[1]).toEqual(before);
});

test("of a clip that shows a part of its film, that part comes back in its place", async () => {
	const view = { pixelsPerSecond: 100, playheadSec: 0 };
	// The end is cut while timeline and film seconds still agree, then the start, which leaves
	// seconds 2 to 7 of the film.
	await session.edit("trim", (project) => {
		const { project: trimmed } = trimItemEnd(project, "clip_0", 7, view);
		return trimItemStart(trimmed, "clip_0", 2, view).project;
	});
	const [clip] = clips();
	const part = partInUse(clip as TimelineItem);
	expect(part).toEqual([2, 7]);
	await beginJob(part);
	await session.playback.seek(3);
	await session.splitAtPlayhead();
	// Nothing here follows the split for the job, and pieces are looked up only among the clips
	// that its owner names.
	job.owner.clipIds = ["clip_0", "clip_1"];
	// Two pictures more than were asked for.
	engine.probed = { ...engine.probed, duration: 5.07 };
	await place();
	expect(await shown()).toBe("smooth,smooth");
	// Trims now count from the start of the made film, which is second 2 of the old one: the
	// second piece began at 5 and so begins at 3. The surplus 0.07 seconds lengthen neither piece.
	expect(clips()).toMatchObject([
		{ startSec: 0, durationSec: 3, trimStartSec: 0, contentDurationSec: 5.07 },
		{ startSec: 3, durationSec: 2, trimStartSec: 3, contentDurationSec: 5.07 },
	]);
});

test("what a clip shows of its film beyond the part that was sent stays as it was filmed", async () => {
	const view = { pixelsPerSecond: 100, playheadSec: 0 };
	// Sends seconds 2 to 7 although the clip shows all ten, so film remains visible on both sides
	// of the result.
	await beginJob([2, 7]);
	await session.edit(
		"trim",
		(project) => trimItemStart(project, "clip_0", 1, view).project,
	);
	engine.probed = { ...engine.probed, duration: 5 };
	await place();
	expect(await shown()).toBe("filmed,smooth,filmed");
	// The clip showed seconds 1 to 10. That becomes 1 second of film, 5 of the result and 3 of
	// film, still 9 in all. The middle keeps the id, and the film around it gets clips of its own.
	expect(clips()).toMatchObject([
		{ startSec: 0, durationSec: 1, trimStartSec: 1 },
		{ startSec: 1, durationSec: 5, trimStartSec: 0, clipId: "clip_0" },
		{ startSec: 6, durationSec: 3, trimStartSec: 7 },
	]);
	// The cutting and the new version are one step, so one undo takes back both.
	await session.undo();
	expect(await shown()).toBe("filmed");
});
