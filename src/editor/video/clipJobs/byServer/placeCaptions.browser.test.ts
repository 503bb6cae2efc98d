/*
 * Takes one captions job through a real editing session in the browser. The job is stored first,
 * then another result replaces the middle of the same clip, and sixty edits with a closing and
 * reopening in between follow. Only then are the captions placed, and they have to stand at the
 * second where the words were spoken. The steps depend on their order, since each one takes away
 * something by which the clip could be found.
 */
import { beforeAll, expect, test } from "vitest";
import { openProjects } from "../../../../jobs/openProjects.ts";
import { addJob, removeJob, storedJob } from "../../../../jobs/storedJobs.ts";
import {
	copyLocalFile,
	loadLocalFiles,
	writeLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { loadPreferences } from "../../../../platform/preferences/preferenceTable.ts";
import { setProcessingPixelBudget } from "../../../../project/clips/videoInfo.ts";
import { RecordingEngine } from "../../film/recordingEngine.testing.ts";
import { createVideoProject } from "../../session/createVideoProject.ts";
import { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { followClipJobs } from "./followClipJobs.ts";
import type { CaptionsJob } from "./placeCaptions.ts";
import { placeClipResult } from "./placeClipResult.ts";

beforeAll(async () => {
	await Promise.all([loadPreferences(), loadLocalFiles()]);
	setProcessingPixelBudget(2560 * 1440);
});

test("captions find their clip after other work on it, however much was edited since", async () => {
	const engine = new RecordingEngine();
	// The film file holds just a word of text, so its length comes from here and not from its
	// bytes.
	engine.probed = { ...engine.probed, duration: 10 };
	const film = new File(["filmed"], "film.mp4");
	const projectFolder = await createVideoProject(film, engine);
	let session = await EditorSession.open(projectFolder, engine);
	let unfollow = followClipJobs(session);
	const jobId = crypto.randomUUID();
	const sound = { path: `jobs/${jobId}/sound.mp4` };
	const [clip] = session.project.value.videoClips;
	if (!clip) throw new Error("The film has no clip");
	// `speechOf` recognises the film by the content at this path, so it has to be a copy of the
	// clip's own media.
	await copyLocalFile(new ItemFiles(projectFolder).mediaPath(clip), sound.path);
	const outputPath = `jobs/${jobId}/result.json`;
	const words = { startMs: 6000, endMs: 7000, text: "Hello", cueId: 1 };
	await writeLocalFile(outputPath, JSON.stringify({ segments: [words] }));
	const job: CaptionsJob = {
		jobId,
		featureName: "captions",
		outputPath,
		route: "/video/captions",
		options: {},
		files: { sound },
		owner: { kind: "captions", projectFolder, clipIds: ["clip_0"], style: "" },
		startedAt: Date.now(),
		state: "stored",
	};
	await addJob(job);

	// The middle is made anew; what is said then lies in a clip of its own before and after it.
	const made = `jobs/${jobId}/made.mp4`;
	await writeLocalFile(made, "made");
	// As long as the part from 2 to 5 that it replaces, so what follows still starts at second 5
	// and the word at 6 keeps its place.
	engine.probed = { ...engine.probed, duration: 3 };
	// Leaves `clip_0` with the made middle alone. The word at second 6 now lies in a new clip
	// whose id the captions job does not name.
	await placeClipResult(session, {
		...job,
		outputPath: made,
		route: "/video/interpolate",
		files: { video: { path: sound.path, part: [2, 5] } },
		owner: { kind: "clip", projectFolder, clipIds: ["clip_0"] },
	});
	const edit = async (count: number) => {
		for (let i = 0; i < count; i++)
			await session.setLinkMode(!session.project.value.linkMode);
	};
	await edit(30);
	unfollow();
	await session.close();
	session = await EditorSession.open(projectFolder, engine);
	unfollow = followClipJobs(session);
	await edit(30);
	// The step that cut the clip has dropped out of the history by now, so the captions can't be
	// placed by going back to it.
	expect(
		session.steps.snapshots.some(({ description }) =>
			description?.startsWith("process"),
		),
	).toBe(false);

	const place = openProjects.value.get(projectFolder);
	// The stored job comes first, because it may have been updated since `job` was written above.
	await place?.(storedJob(jobId) ?? job);
	expect(session.project.value.textClips).toMatchObject([
		{ startSec: 6, captionCues: [{ text: "Hello" }] },
	]);
	unfollow();
	await session.close();
	await removeJob(jobId);
});
