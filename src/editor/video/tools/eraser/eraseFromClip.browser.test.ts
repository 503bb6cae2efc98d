import { beforeAll, expect, onTestFinished, test } from "vitest";
import { readableCanvas } from "../../../../../engine/media/readableCanvas.ts";
import { makeVideo } from "../../../../../engine/media/testVideo.ts";
import film from "../../../../../test/threeColours.mp4?url";
import { CompositorController } from "../../../../native/compositorController.ts";
import {
	engineFiles,
	loadLocalFiles,
} from "../../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../../project/clips/videoInfo.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { currentToast } from "../../../../ui/overlay/toasts.ts";
import { clipPictureAt } from "../../clipJobs/byPhone/changePictures.ts";
import { createVideoProject } from "../../session/createVideoProject.ts";
import { EditorSession } from "../../session/editorSession.ts";
import { eraseFromClip } from "./eraseFromClip.ts";

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
});

async function open(file: File): Promise<EditorSession> {
	const engine = new CompositorController(engineFiles);
	const folder = await createVideoProject(file, engine);
	const session = await EditorSession.open(folder, engine);
	onTestFinished(() => session.close());
	return session;
}

test("a thing that can't be seen in the part changes nothing, and that is told", async () => {
	const file = new File([await (await fetch(film)).blob()], "film.mp4");
	const session = await open(file);
	const [mask, picture] = [320, 320].map((width) => {
		const canvas = document.createElement("canvas");
		[canvas.width, canvas.height] = [width, 180];
		return canvas;
	}) as [HTMLCanvasElement, HTMLCanvasElement];
	mask.getContext("2d")?.fillRect(100, 60, 40, 40);
	const [clip] = session.project.value.videoClips as [TimelineItem];
	/** The film is red, green and blue, each for a second; only the red is worked on. */
	const eraseWhatIsSeenAt = async (timeSec: number) => {
		const seen = await clipPictureAt(session, clip, timeSec);
		picture.getContext("2d")?.drawImage(seen, 0, 0);
		await eraseFromClip(session, {
			clipId: clip.clipId,
			tool: "eraser",
			title: "Eraser",
			range: [0, 0.9],
			mask,
			picture,
		});
	};
	await eraseWhatIsSeenAt(2.5);
	expect(currentToast.value?.text).toMatch("Nothing was removed");
	expect(session.canUndo.value).toBe(false);
	await eraseWhatIsSeenAt(0.5);
	expect(session.canUndo.value).toBe(true);
});

test("a thing goes from a film that was seen smaller than it is", async () => {
	const draw = (context: OffscreenCanvasRenderingContext2D) => {
		context.fillStyle = "#357";
		context.fillRect(0, 0, 320, 180);
		context.fillStyle = "#fd0";
		context.fillRect(220, 100, 40, 40);
	};
	const session = await open(
		await makeVideo({ seconds: 0.5, fps: 10, sound: false, draw }),
	);
	const [mask, picture] = [0, 1].map(() => {
		const canvas = document.createElement("canvas");
		[canvas.width, canvas.height] = [160, 90];
		return canvas;
	}) as [HTMLCanvasElement, HTMLCanvasElement];
	mask.getContext("2d")?.fillRect(106, 46, 28, 28);
	const redAt = async (x: number, y: number) => {
		const [clip] = session.project.value.videoClips as [TimelineItem];
		const seen = await clipPictureAt(session, clip, 0.2);
		picture.getContext("2d")?.drawImage(seen, 0, 0, 160, 90);
		const { context } = readableCanvas(seen);
		context.drawImage(seen, 0, 0);
		return context.getImageData(x, y, 1, 1).data[0];
	};
	expect(await redAt(240, 120)).toBeGreaterThan(200);
	const [{ clipId }] = session.project.value.videoClips as [TimelineItem];
	const job = { clipId, tool: "eraser", title: "Eraser" } as const;
	await eraseFromClip(session, { ...job, range: [0, 0.5], mask, picture });
	expect(await redAt(240, 120)).toBeLessThan(100);
});
