import { afterEach, beforeAll, expect, test } from "vitest";
import { makeVideo, numberIn } from "../../../../engine/media/testVideo.ts";
import { CompositorController } from "../../../native/compositorController.ts";
import {
	engineFiles,
	loadLocalFiles,
} from "../../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../../platform/files/localFolders.ts";
import { clipVersionFolder } from "../../../project/clips/clipFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import { projectDocumentEquals } from "../../../project/projectEquality.ts";
import { itemEndSec } from "../../../project/timelineItem.ts";
import { createVideoProject } from "./createVideoProject.ts";
import { EditorSession } from "./editorSession.ts";

let engine: CompositorController;
let session: EditorSession;

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	engine = new CompositorController(engineFiles);
	await engine.initialize();
	document.body.append(engine.canvas.value as HTMLCanvasElement);
});

afterEach(() => session.close());

async function openProject(media: File): Promise<EditorSession> {
	const folder = await createVideoProject(media, engine);
	session = await EditorSession.open(folder, engine);
	return session;
}

const shownNumber = () => numberIn(engine.canvas.value as HTMLCanvasElement);

const spans = () =>
	session.project.value.videoClips.map((clip) =>
		[clip.startSec, itemEndSec(clip)].map((time) => Number(time.toFixed(3))),
	);

async function photo(colour: string, width = 320, height = 180): Promise<File> {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillStyle = colour;
	context.fillRect(0, 0, width, height);
	return new File([await canvas.convertToBlob()], "photo.png");
}

test("cuts a video, adds to it, undoes and finds it again as it was left", async () => {
	await openProject(await makeVideo({ seconds: 4 }));
	expect(spans()).toEqual([[0, 4]]);
	await session.playback.seek(1);
	const second = (await session.splitAtPlayhead()) as string;
	await session.playback.seek(2);
	await session.splitAtPlayhead();
	await session.deleteTimelineItem(second);
	expect(spans()).toEqual([
		[0, 1],
		[1, 3],
	]);
	// The playhead stands at 2 s, which now shows the third second of the video.
	await expect.poll(shownNumber).toBe(90);

	await session.undo();
	expect(session.durationSec).toBeCloseTo(4);
	await expect.poll(shownNumber).toBe(60);
	await session.redo();
	await session.addMainClip(
		await makeVideo({ seconds: 1, firstNumber: 1000, sound: false }),
	);
	await session.addMainClip(await photo("#fff"));
	expect(spans().slice(2)).toEqual([
		[3, 4],
		[4, 7],
	]);
	await expect.poll(shownNumber).toBe(4095);

	// A copy that is still being made is what goes, not the step before it.
	const before = spans();
	const copying = session.duplicateTimelineItem("clip_0");
	await session.undo();
	await copying;
	expect(spans()).toEqual(before);

	const left = session.project.value;
	await session.close();
	session = await EditorSession.open(session.projectFolder, engine);
	expect(projectDocumentEquals(session.project.value, left)).toBe(true);
	await session.playback.seek(3.5);
	await expect.poll(shownNumber).toBe(1015);
});

test("a short script makes a film of a cut video and a photo", async () => {
	await openProject(await makeVideo({ seconds: 3, firstNumber: 100 }));
	await session.playback.seek(1);
	const middle = (await session.splitAtPlayhead()) as string;
	await session.playback.seek(2);
	await session.splitAtPlayhead();
	await session.deleteTimelineItem(middle);
	await session.addMainClip(await photo("#fff"));
	const film = await session.exportTimeline({
		resolution: "p480",
		fps: "fps30",
		bitrate: "mbps5",
	});

	const { duration } = await engine.compositorProbe(film as string);
	expect(duration).toBeCloseTo(5, 1);
	const numbers = [];
	for (const time of [0.5, 1.5, 3, 4.9]) {
		const picture = await engine.pictureAt(film as string, time);
		numbers.push(numberIn(picture));
	}
	expect(numbers).toEqual([115, 175, 4095, 4095]);
});

test("a project that has lost a file shows the rest, and takes another one in its place", async () => {
	await openProject(await makeVideo({ seconds: 1 }));
	await session.addMainClip(await makeVideo({ seconds: 1, firstNumber: 1000 }));
	const { projectFolder } = session;
	await session.close();
	await deleteLocalFolder(clipVersionFolder("clip_0", 0, projectFolder));

	session = await EditorSession.open(projectFolder, engine);
	expect(spans()).toHaveLength(2);
	await session.playback.seek(1.5);
	await expect.poll(shownNumber).toBe(1015);
	const settings = { resolution: "p480", fps: "fps30", bitrate: "mbps5" };
	await expect(session.exportTimeline(settings as never)).rejects.toThrow();

	await session.replaceItemMedia("clip_0", await photo("#fff"));
	await session.playback.seek(0.5);
	await expect.poll(shownNumber).toBe(4095);
	expect(await session.exportTimeline(settings as never)).toBeDefined();
});
