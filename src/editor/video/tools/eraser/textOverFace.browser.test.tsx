/*
 * Checks in a real browser what eraseFromClip does with a text that a face moves behind. A drawn
 * film is opened as a project, and the same text is erased twice: first in a part where the face
 * is behind it throughout, which must be refused, then in the whole film, where it must go until
 * the face arrives. Pictures taken before and after show where the text really changed.
 */
import { createRoot } from "react-dom/client";
import { expect, test } from "vitest";
import { makeVideo } from "../../../../../engine/media/testVideo.ts";
import portrait from "../../../../../engine/models/fixtures/astronaut.jpg?url";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { CompositorController } from "../../../../native/compositorController.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import {
	engineFiles,
	loadLocalFiles,
} from "../../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../../project/clips/videoInfo.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { LayerHost } from "../../../../ui/overlay/LayerHost.tsx";
import { currentToast } from "../../../../ui/overlay/toasts.ts";
import { Mask } from "../../../mask/mask.ts";
import { TappedTexts } from "../../../mask/tappedTexts.ts";
import { clipPictureAt } from "../../clipJobs/byPhone/changePictures.ts";
import { createVideoProject } from "../../session/createVideoProject.ts";
import { EditorSession } from "../../session/editorSession.ts";
import { eraseFromClip } from "./eraseFromClip.ts";

const size = { width: 640, height: 360 };
const seconds = 3;

/** Somebody comes to stand behind a text, which is over the face from 2.4 seconds on. */
async function makeFilm(): Promise<File> {
	// Decoded once here, since draw needs it at hand for each picture.
	const photo = await createImageBitmap(await (await fetch(portrait)).blob());
	return makeVideo({
		...size,
		seconds,
		fps: 12,
		bitrate: 3_000_000,
		sound: false,
		draw: (context, timeSec) => {
			// Slow at first, then fast, then at rest behind the text: 170 at 2.2 seconds, 300 at
			// 2.4, and 420 from about 2.6 on.
			const faceX = Math.min(
				420,
				60 + 50 * timeSec + 600 * Math.max(0, timeSec - 2.2),
			);
			context.fillStyle = "#6a7f5b";
			context.fillRect(0, 0, size.width, size.height);
			context.save();
			context.beginPath();
			// The window is 220 wide around faceX. At 2.2 seconds it ends at 280, still left of
			// the area from 330 on that changeOfText compares.
			context.roundRect(faceX - 110, 20, 220, 340, 60);
			context.clip();
			// Column 224 of the photo lands on faceX, so the window shows columns 114 to 334
			// whatever the time.
			context.drawImage(photo, faceX - 224, 20);
			context.restore();
			context.font = "bold 44px sans-serif";
			context.textAlign = "center";
			context.fillStyle = "#fff";
			// Drawn last, so that it stays over the face, and centred on 420, where the face comes
			// to rest.
			context.fillText("SUMMER", 420, 125);
		},
	});
}

test("text stays where it lies over a face, and that is told", async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const root = createRoot(
		document.body.appendChild(document.createElement("div")),
	);
	root.render(<LayerHost />);
	const engine = new CompositorController(engineFiles);
	const folder = await createVideoProject(await makeFilm(), engine);
	const session = await EditorSession.open(folder, engine);
	// Reads the clip anew from the project at each call, so the same times give other pictures
	// once the erasing has changed it.
	const pictureAt = async (timeSec: number) => {
		const [clip] = session.project.value.videoClips as [TimelineItem];
		const canvas = document.createElement("canvas");
		Object.assign(canvas, size);
		const seen = await clipPictureAt(session, clip, timeSec);
		canvas.getContext("2d")?.drawImage(seen, 0, 0);
		return canvas;
	};
	const eraseTextSeenAt = async (timeSec: number, range: [number, number]) => {
		const picture = await pictureAt(timeSec);
		const mask = new Mask(picture);
		const texts = await modelEngine.calls.findTexts(
			await createImageBitmap(picture),
		);
		new TappedTexts(mask, texts).selectAll();
		return eraseFromClip(session, {
			clipId: "clip_0",
			tool: "textEraser",
			title: "Text Eraser",
			range,
			mask: mask.canvas,
			picture,
		});
	};
	// At 2.5 seconds the window already reaches from 255 to 475, so the text is over the face in
	// more than half of the pictures. The refusal must also leave nothing to undo.
	expect(await eraseTextSeenAt(2.7, [2.5, seconds])).toBe(false);
	expect(currentToast.value?.text).toBe(appStrings.textOverFace);
	expect(session.canUndo.value).toBe(false);

	const times = [0.1, 0.5, 0.9, 1.3, 1.7, 2.6, 2.9];
	const before = await Promise.all(times.map(pictureAt));
	// Not awaited yet: eraseFromClip waits for its dialog to be closed, and awaiting it here would
	// block the test for good.
	const done = eraseTextSeenAt(0.1, [0, seconds]);
	const dialog = () => document.querySelector("[role=dialog]");
	await expect
		.poll(() => dialog()?.textContent ?? "")
		.toContain("From 00:02 on");
	const after = await Promise.all(times.map(pictureAt));
	const isErased = times.map(
		(_, at) => changeOfText(before[at], after[at]) > 10,
	);
	// The times up to 1.7 must differ, 2.6 and 2.9 must look as before.
	expect(isErased).toEqual(times.map((time) => time < 2.2));
	dialog()?.querySelector("button")?.click();
	// True although the text is still there at the end, as a part of it was erased and kept.
	expect(await done).toBe(true);
	root.unmount();
	await session.close();
});

/** How much the pictures differ where the text is. */
function changeOfText(...pictures: (HTMLCanvasElement | undefined)[]): number {
	// A box of 180 by 45 pixels around the text. The result is the mean difference per colour
	// value, so 10 lies above what encoding the film again is expected to change.
	const [one, other] = pictures.map(
		(picture) =>
			picture?.getContext("2d")?.getImageData(330, 85, 180, 45).data ?? [],
	) as [Uint8ClampedArray, Uint8ClampedArray];
	return (
		one.reduce((sum, v, at) => sum + Math.abs(v - (other[at] as number)), 0) /
		one.length
	);
}
