import { afterAll, beforeAll, expect, test } from "vitest";
import film from "../../../../../test/threeColours.mp4?url";
import { CompositorController } from "../../../../native/compositorController.ts";
import {
	engineFiles,
	loadLocalFiles,
} from "../../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../../project/clips/videoInfo.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { currentToast } from "../../../../ui/overlay/toasts.ts";
import { clipPictureAt } from "../../clipJobs/changePictures.ts";
import { createVideoProject } from "../../session/createVideoProject.ts";
import { EditorSession } from "../../session/editorSession.ts";
import { eraseFromClip } from "./eraseFromClip.ts";

let session: EditorSession;

beforeAll(async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const engine = new CompositorController(engineFiles);
	const file = new File([await (await fetch(film)).blob()], "film.mp4");
	const folder = await createVideoProject(file, engine);
	session = await EditorSession.open(folder, engine);
});

afterAll(() => session.close());

test("a thing that can't be seen in the part changes nothing, and that is told", async () => {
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
