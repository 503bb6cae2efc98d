import { beforeAll, expect, test } from "vitest";
import { makeVideo, numberIn } from "../../../engine/media/testVideo.ts";
import { CompositorController } from "../../native/compositorController.ts";
import {
	engineFiles,
	loadLocalFiles,
} from "../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../project/clips/videoInfo.ts";
import { createVideoProject } from "./createVideoProject.ts";
import { EditorSession } from "./editorSession.ts";

let engine: CompositorController;
let session: EditorSession;

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	engine = new CompositorController(engineFiles);
	await engine.initialize();
	engine.compositorSetPreviewSize(1280, 720);
	document.body.append(engine.canvas.value as HTMLCanvasElement);
});

test("cuts a video", async () => {
	const video = await makeVideo({ seconds: 4 });
	const folder = await createVideoProject(video, engine);
	session = await EditorSession.open(folder, engine);
	expect(session.durationSec).toBeCloseTo(4);
	await session.playback.seek(1);
	const second = await session.splitAtPlayhead();
	await session.playback.seek(2);
	await session.splitAtPlayhead();
	await session.deleteTimelineItem(second as string);
	expect(session.durationSec).toBeCloseTo(3);
	await session.playback.seek(1);
	await expect
		.poll(() => numberIn(engine.canvas.value as HTMLCanvasElement))
		.toBe(60);
	await session.close();
});
