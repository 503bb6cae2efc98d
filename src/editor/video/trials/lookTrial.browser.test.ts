import { afterEach, beforeAll, beforeEach, expect, test } from "vitest";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { RecordingEngine } from "../film/recordingEngine.testing.ts";
import { createVideoProject } from "../session/createVideoProject.ts";
import { EditorSession } from "../session/editorSession.ts";
import { addFilterClip } from "../timeline/edits/addFilter.ts";
import { withMainTrack } from "../timeline/tracks/mainTrack.ts";
import { type LookKind, LookTrial } from "./lookTrial.ts";

const kind: LookKind = {
	track: "filterClips",
	series: "filter",
	folder: "cache/filters/",
	add: addFilterClip,
};
const folder = "packages/gui_editor/assets/filters/";

let engine: RecordingEngine;
let session: EditorSession;

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const table = `LUT_3D_SIZE 2\n${"0.5 0.5 0.5\n".repeat(8)}`;
	for (const name of ["warm", "cold"])
		await writeLocalFile(`${folder}${name}.cube`, table);
	await writeLocalFile(`${folder}broken.cube`, "LUT_3D_SIZE 2\n0 0 0\n");
});

/** Two clips of 10 seconds. */
beforeEach(async () => {
	engine = new RecordingEngine();
	const project = await createVideoProject(new File(["a"], "a.mov"), engine);
	session = await EditorSession.open(project, engine);
	await session.edit("second clip", (film) => {
		const [clip] = film.videoClips;
		return clip
			? withMainTrack(film, [clip, { ...clip, clipId: "clip_9" }])
			: film;
	});
	session.beginTrial();
});

afterEach(() => session.close());

const choose = (trial: LookTrial, name: string, signal?: AbortSignal) =>
	trial.choose(`${folder}${name}.cube`, name, signal);

/** The looks of the film: name, strength, start and length. */
const looks = () =>
	session.project.value.filterClips.map(
		({ label, filterIntensity, startSec, durationSec }) => [
			label,
			filterIntensity,
			startSec,
			durationSec,
		],
	);

test("each choice takes the place of the last one and keeps its strength; what can't be used changes nothing", async () => {
	const trial = new LookTrial(session, kind);
	await choose(trial, "warm");
	expect(looks()).toEqual([["warm", 100, 0, 10]]);
	expect(engine.tracks).toMatchObject([{ type: "filter", lutSize: 2 }]);
	trial.setStrength(60, { isHeld: false });
	await choose(trial, "cold");
	await expect(choose(trial, "broken")).rejects.toThrow("holds no look");
	const overtaken = new AbortController();
	const late = choose(trial, "warm", overtaken.signal);
	overtaken.abort();
	await late;
	expect(looks()).toEqual([["cold", 60, 0, 10]]);

	// Over another clip a choice adds a look of its own.
	await session.playback.seek(15);
	await choose(trial, "warm");
	expect(looks()).toEqual([
		["cold", 60, 0, 10],
		["warm", 60, 10, 10],
	]);
	await trial.takeBack();
	expect(looks()).toEqual([["cold", 60, 0, 10]]);
	await session.keepTrial("look");
	await session.undo();
	expect(looks()).toEqual([]);
});

test("a selected look is changed where it is seen, and left alone on other clips", async () => {
	await choose(new LookTrial(session, kind), "warm");
	await session.keepTrial("look");
	session.selectedId.value = session.project.value.filterClips[0]?.clipId;
	session.beginTrial();
	const trial = new LookTrial(session, kind);
	await choose(trial, "cold");
	expect(looks()).toEqual([["cold", 100, 0, 10]]);
	// The first picture of the second clip.
	await session.playback.seek(10);
	await choose(trial, "cold");
	await choose(trial, "warm");
	await session.playback.seek(9);
	await trial.takeBack();
	expect(looks()).toEqual([
		["warm", 100, 0, 10],
		["warm", 100, 10, 10],
	]);
	await session.playback.seek(20);
	await trial.takeBack();
	expect(looks()).toEqual([["warm", 100, 0, 10]]);
	expect(session.isTrialChanged.value).toBe(false);
});

test("a look lies over the clip in sight, wherever that begins", async () => {
	// Between two pixels of the timeline.
	await session.edit("shorter", (film) => {
		const [first, second] = film.videoClips as [TimelineItem, TimelineItem];
		return withMainTrack(film, [{ ...first, durationSec: 8.027 }, second]);
	});
	const trial = new LookTrial(session, kind);
	session.selectTimelineItem("clip_9");
	await choose(trial, "warm");
	await choose(trial, "cold");
	expect(looks()).toEqual([["cold", 100, 8.027, expect.closeTo(10)]]);
});
