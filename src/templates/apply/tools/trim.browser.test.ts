/*
 * Runs the real session and `ShownPart` against an engine that draws one portrait at two places,
 * depending on the moment asked for. The crop is first set to what `partWithPeople` finds, then
 * the clip is moved to a later part, and last the crop is changed by hand before moving once more.
 * The order matters: each step starts from the crop the one before has left.
 */
import { expect, test } from "vitest";
import portrait from "../../../../engine/models/fixtures/astronaut.jpg?url";
import { RecordingEngine } from "../../../editor/video/film/recordingEngine.testing.ts";
import { createVideoProject } from "../../../editor/video/session/createVideoProject.ts";
import { EditorSession } from "../../../editor/video/session/editorSession.ts";
import { loadLocalFiles } from "../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../project/clips/videoInfo.ts";
import { changeItem } from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { partWithPeople } from "./partWithPeople.ts";
import { ShownPart, trim } from "./trim.tsx";

test("another part of a video shows who is in it, unless fingers have moved its picture", async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	// She stands on the left at first, then on the right.
	class Engine extends RecordingEngine {
		override async pictureAt(_path?: string, atSec = 0) {
			const canvas = new OffscreenCanvas(320, 180);
			const context = canvas.getContext("2d");
			// The photo covers 0 to 180 of 320 pixels before second 4, and 140 to 320 from then
			// on.
			context?.drawImage(photo, atSec < 4 ? 0 : 140, 0, 180, 180);
			return canvas.transferToImageBitmap();
		}
	}
	const engine = new Engine();
	const folder = await createVideoProject(new File(["a"], "a.mov"), engine);
	const session = await EditorSession.open(folder, engine);
	const clip = () => session.project.value.videoClips[0] as TimelineItem;
	const cropTo = (crop: object) => (item: TimelineItem) => ({
		...item,
		canvasTransform: { ...item.canvasTransform, ...crop },
	});
	await session.edit("portrait", (film) => ({
		...film,
		...{ canvasWidth: 1080, canvasHeight: 1920 },
		videoClips: film.videoClips.map((item) => ({ ...item, durationSec: 2 })),
	}));
	const seen = await partWithPeople(session, clip(), 0);
	await session.edit("crop", (film) =>
		changeItem(film, "clip_0", cropTo(seen ?? {})),
	);
	expect(clip().canvasTransform.cropRight).toBeLessThan(0.5);

	session.selectTimelineItem("clip_0");
	// `keep` looks for people only while this tool is open.
	session.toolbox.toggle(trim);
	// It takes the clip with its crop already set, as the crop is replaced only while it matches
	// what was found for the clip's start.
	const part = new ShownPart(session, clip());
	await part.keep(6);
	expect(clip().trimStartSec).toBe(6);
	expect(clip().canvasTransform.cropLeft).toBeGreaterThan(0.4);

	// 81 / 256 is 9/16 divided by 16/9: the share of a wide picture's width that a tall frame
	// shows. The left edge was above 0.4, so 0.3 is further off than the 0.02 that passes for the
	// same part.
	const byHand = { cropLeft: 0.3, cropRight: 0.3 + 81 / 256 };
	session.change((film) => changeItem(film, "clip_0", cropTo(byHand)));
	await part.keep(1);
	expect(clip().canvasTransform).toMatchObject(byHand);
	await session.close();
});
