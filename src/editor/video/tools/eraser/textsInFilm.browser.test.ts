/*
 * Checks how texts are found in films and in turned clips, with pictures drawn for the purpose.
 * The first two tests open a drawn film as a project and compare what a single picture tells with
 * what textsInFilm gets from its neighbours; the second also passes the result on to withAllTexts.
 * The last needs no project: it hands one picture to textsAsShown and checks that places come back
 * as the picture was filmed.
 */
import { expect, test } from "vitest";
import { makeVideo } from "../../../../../engine/media/testVideo.ts";
import { middleOf } from "../../../../../engine/models/letters/textLines.ts";
import { CompositorController } from "../../../../native/compositorController.ts";
import { modelEngine } from "../../../../native/modelEngine.ts";
import {
	engineFiles,
	loadLocalFiles,
} from "../../../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../../../project/clips/videoInfo.ts";
import {
	identityTransform,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { clipPictureAt } from "../../clipJobs/byPhone/changePictures.ts";
import { createVideoProject } from "../../session/createVideoProject.ts";
import { EditorSession } from "../../session/editorSession.ts";
import { item } from "../../timeline/timelineFixtures.ts";
import { textsAsShown } from "./textsAsShown.ts";
import { textsInFilm } from "./textsInFilm.ts";
import { withAllTexts } from "./withAllTexts.ts";

// White letters on stripes that are nearly white: what tells them apart is that the stripes move
// and the letters stay.
test("tells pale letters from what goes on behind them", async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const film = await makeVideo({
		width: 640,
		height: 360,
		seconds: 2,
		fps: 12,
		bitrate: 3_000_000,
		sound: false,
		draw: (context, timeSec) => {
			context.fillStyle = "#d9b9c0";
			context.fillRect(0, 0, 640, 360);
			context.fillStyle = "#f4e6e8";
			// Stripes are 34 apart and move by 340 in 2 seconds. Starting at -400, the leftmost is
			// then at -60, so no gap opens at the left edge.
			for (let x = -400; x < 1000; x += 34) {
				context.save();
				context.translate(x + 170 * timeSec, 0);
				context.rotate(0.5);
				context.fillRect(0, -200, 12, 900);
				context.restore();
			}
			context.font = "28px sans-serif";
			context.fillStyle = "#fff";
			context.fillText("recorded in april", 200, 190);
		},
	});
	const engine = new CompositorController(engineFiles);
	const session = await EditorSession.open(
		await createVideoProject(film, engine),
		engine,
	);
	const [clip] = session.project.value.videoClips as [TimelineItem];
	const picture = await clipPictureAt(session, clip, 1);
	const seen = document.createElement("canvas");
	Object.assign(seen, { width: picture.width, height: picture.height });
	seen.getContext("2d")?.drawImage(picture, 0, 0);
	// A single picture must not be enough for letters, or the next check would prove nothing about
	// the neighbouring pictures.
	const [alone] = await modelEngine.calls.findTexts(picture);
	expect(alone?.letters).toBeUndefined();
	// Around 1 second in a film of 2, all six neighbours from 0.4 to 1.6 lie within the clip and
	// are blended with the seen picture.
	const [text, ...others] = await textsInFilm(session, clip, seen, 1);
	expect(others).toEqual([]);
	expect(text?.letters).toBeDefined();
	await session.close();
});

test("sees a text where it stands out when it comes only after the seen picture", async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const film = await makeVideo({
		width: 640,
		height: 360,
		seconds: 1,
		fps: 10,
		bitrate: 3_000_000,
		sound: false,
		draw: (context, timeSec) => {
			context.fillStyle = "#345";
			context.fillRect(0, 0, 640, 360);
			// At 10 pictures a second, those at 0 and 0.1 are without text and the one at 0.2 is
			// the first to have it.
			if (timeSec < 0.15) return;
			context.font = "bold 40px sans-serif";
			context.fillStyle = "#fff";
			context.fillText("good morning", 180, 300);
		},
	});
	const engine = new CompositorController(engineFiles);
	const session = await EditorSession.open(
		await createVideoProject(film, engine),
		engine,
	);
	const [clip] = session.project.value.videoClips as [TimelineItem];
	const picture = await clipPictureAt(session, clip, 0);
	const seen = document.createElement("canvas");
	Object.assign(seen, { width: picture.width, height: picture.height });
	seen.getContext("2d")?.drawImage(picture, 0, 0);
	// Takes the red values, each fourth byte from the first on. The ground has 51 and white
	// letters have 255, so the limits 100 and 200 tell clearly whether text is there.
	const lightest = (canvas: HTMLCanvasElement) =>
		Math.max(
			...(canvas
				.getContext("2d")
				?.getImageData(180, 260, 280, 50)
				.data.filter((_, at) => at % 4 === 0) ?? []),
		);
	expect(lightest(seen)).toBeLessThan(100);
	// Times before zero are dropped, which leaves 0.2, 0.4 and 0.6, all of them with the text.
	const texts = await textsInFilm(session, clip, seen, 0);
	expect(texts).toHaveLength(1);
	// The seen picture comes back unchanged when no text has a shownSec, so a light result also
	// proves that one was set.
	const all = await withAllTexts(session, clip, seen, texts);
	expect(lightest(all)).toBeGreaterThan(200);
	await session.close();
});

test("finds a text where it is, in a clip that was turned upright", async () => {
	const canvas = new OffscreenCanvas(360, 640);
	const context = canvas.getContext("2d");
	if (!context) throw new Error("There is no canvas.");
	context.fillStyle = "#345";
	context.fillRect(0, 0, 360, 640);
	// Upwards along the left side, from the lower left corner on.
	context.translate(70, 600);
	// A quarter turn to the left makes the line run upwards; the clip's rotation by a quarter turn
	// to the right sets it upright again.
	context.rotate(-Math.PI / 2);
	context.font = "bold 40px sans-serif";
	context.fillStyle = "#fff";
	context.fillText("good morning", 0, 0);
	const turned = { ...identityTransform, rotation: Math.PI / 2 };
	const find = textsAsShown(item("a", 0, 1, { canvasTransform: turned }));
	const [text, ...others] = await find(canvas.transferToImageBitmap());
	expect(others).toEqual([]);
	const middle = middleOf(text?.corners ?? []);
	// The baseline is at 70 of 360 across and the line starts at 600 of 640 down, with its middle
	// half a length higher. One digit allows a difference of 0.05.
	expect(middle).toEqual({
		x: expect.closeTo(0.16, 1),
		y: expect.closeTo(0.74, 1),
	});
	// Without an argument the origin is transformed, which gives the place's own starting point:
	// near 70 / 360 = 0.19 across and 600 / 640 = 0.94 down.
	const letter = new DOMMatrix(text?.letters?.place).transformPoint();
	expect([letter.x > 0.05 && letter.x < 0.25, letter.y > 0.85]).toEqual([
		true,
		true,
	]);
	// Corners keep the order of reading after they are turned back: the first is where the line
	// starts, here the lower end.
	const [from, to] = text?.corners ?? [];
	expect(from?.y).toBeGreaterThan((to?.y ?? 1) + 0.3);
});
