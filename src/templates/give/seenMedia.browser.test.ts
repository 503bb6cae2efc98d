/*
 * Saves clips, pictures, covers and sounds as they would leave the phone, then opens the written
 * files and checks their pixels and samples. Each test loads the local files first; those that
 * need an engine initialize one before they create a project or save anything. Clips and covers
 * come from a real editor session, while the picture and the sound are bare timeline items with a
 * source file written by the test. The helpers at the top turn a saved file into something that
 * can be compared.
 */
import { expect, test } from "vitest";
import { openMedia } from "../../../engine/media/openMedia.ts";
import { pictureBitmap } from "../../../engine/media/pictureBitmap.ts";
import { pictureFile } from "../../../engine/media/pictures/pictureFile.ts";
import { readableCanvas } from "../../../engine/media/readableCanvas.ts";
import { makeVideo, numberIn } from "../../../engine/media/testVideo.ts";
import {
	type ActedFace,
	actors,
	filmSize,
	makeFaceFilm,
} from "../../../engine/models/fixtures/faceFilm.ts";
import { drawArea } from "../../../engine/models/pictures/modelPicture.ts";
import { createVideoProject } from "../../editor/video/session/createVideoProject.ts";
import { EditorSession } from "../../editor/video/session/editorSession.ts";
import { toneFile } from "../../editor/video/sound/testTone.testing.ts";
import { cropClip } from "../../editor/video/timeline/edits/reshapeClip.ts";
import { CompositorController } from "../../native/compositorController.ts";
import {
	engineFiles,
	loadLocalFiles,
	localBase,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../../project/clips/videoInfo.ts";
import { changeItem } from "../../project/projectDocument.ts";
import {
	newTimelineItem,
	type TimelineItem,
} from "../../project/timelineItem.ts";
import {
	pictureOfFilm,
	saveHeardSound,
	saveSeenClip,
	saveSeenPicture,
} from "./seenMedia.ts";

/**
 * Shared by the tests that save clips and sounds; its signal is never aborted.
 */
const control = { signal: new AbortController().signal, onProgress: () => {} };

/**
 * The bitmap is made before the frame and its media are closed, as it is all that the caller
 * keeps.
 */
async function pictureAt(file: File, timeSec: number): Promise<ImageBitmap> {
	const media = await openMedia(file);
	const picture = await media.pictures()?.frameAt(timeSec);
	if (!picture) throw new Error("There is no picture.");
	const bitmap = pictureBitmap(picture, 1e7);
	picture.close();
	media.close();
	return bitmap;
}

/** How much the middle of a face differs, from 0 to 255. */
function changeOf(one: ImageBitmap, two: ImageBitmap, face: ActedFace): number {
	// Only the inner 0.6 of the face's size is compared, which leaves out its rim and the
	// background. The result is the mean difference per value, so one threshold serves faces of
	// different sizes.
	const { context } = readableCanvas({ width: 24, height: 24 }, "low");
	const side = face.size * 0.6;
	const area = { centre: { x: face.x, y: face.y }, width: side, height: side };
	const a = drawArea(context, one, area).data;
	const b = drawArea(context, two, area).data;
	const sum = a.reduce((sum, v, i) => sum + Math.abs(v - (b[i] as number)), 0);
	return sum / a.length;
}

/** Whether anything can be heard at these times. */
async function soundsAt(file: File, times: number[]): Promise<boolean[]> {
	// This context only decodes, which also resamples to its rate of 48,000: second 2 begins at
	// sample 96,000. The 2000 samples looked at last about 0.04 seconds. Past the end of the sound
	// the range is empty and counts as silent.
	const context = new OfflineAudioContext(1, 1, 48_000);
	const sound = await context.decodeAudioData(await file.arrayBuffer());
	const samples = sound.getChannelData(0);
	return times.map((sec) => {
		const at = Math.round(sec * sound.sampleRate);
		return samples.subarray(at, at + 2000).some((v) => Math.abs(v) > 0.01);
	});
}

/** Nobody hears the first half second. */
const keyframes = {
	audioVolume: [
		{ t: 0.5, v: 0 },
		{ t: 0.5, v: 100 },
	],
};

test("a clip leaves the phone without what was cut off, and without blurred faces", async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const engine = new CompositorController(engineFiles);
	await engine.initialize();
	const film = await makeFaceFilm();
	const folder = await createVideoProject(film, engine);
	const session = await EditorSession.open(folder, engine);
	const face = actors.walker(1.5) as ActedFace;
	const { width, height } = filmSize;
	// The target face is given in fractions of the film's size, with the time at which the walker
	// is there.
	await session.applyFaceBlur("clip_0", {
		blurRadius: 50,
		targetFaces: [
			{
				cx: face.x / width,
				cy: face.y / height,
				time: 1.5,
				w: face.size / width,
				h: face.size / height,
			},
		],
	});
	// Two seconds of it play in one, and look quite different in the film.
	await session.edit("cut", (project) =>
		changeItem(project, "clip_0", (clip) => ({
			...clip,
			trimStartSec: 1,
			durationSec: 1,
			speedFactor: 2,
			opacity: 20,
			// Only its second half hides anybody.
			faceBlurConfig: { ...clip.faceBlurConfig, startTime: 0.5, endTime: 1 },
		})),
	);
	await session.filmFaces.whenKnown();
	// Read only now, after the edits, so that the item carries both the blur and the cut.
	const [clip] = session.project.value.videoClips;
	const to = `${folder}proc/given.mp4`;
	const seen = { item: clip as TimelineItem, isHeard: true };
	await saveSeenClip(engine, folder, seen, to, control);

	const given = await openLocalFile(to);
	const { info } = await openMedia(given);
	expect(info).toMatchObject(filmSize);
	// One second at double speed uses two seconds of the source, and the file keeps them at their
	// own pace.
	expect(info.duration).toBeCloseTo(2, 1);
	// These times count from the start of the saved file. The blur from 0.5 to 1 in the sped-up
	// clip lies at 1 to 2 there, so 0.5 must still show the face; it would be hidden if the speed
	// were ignored.
	for (const [timeSec, isHidden] of [
		[0.1, false],
		[0.5, false],
		[1.8, true],
	] as const) {
		const [one, two] = [
			await pictureAt(given, timeSec),
			await pictureAt(film, 1 + timeSec),
		];
		// The actors move by the source's time, which is one second ahead because of the trim.
		const at = (actor: keyof typeof actors) =>
			actors[actor](1 + timeSec) as ActedFace;
		// A mean difference of 5 out of 255 leaves room for what encoding changes. The walker
		// crosses it only while hidden; the sitter was no target and must stay below it
		// throughout.
		expect(changeOf(one, two, at("walker")) > 5).toBe(isHidden);
		expect(changeOf(one, two, at("sitter"))).toBeLessThan(5);
	}
	await session.close();
});

test("a clip leaves the phone without its cropped side, and without a sound that nobody hears", async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const engine = new CompositorController(engineFiles);
	await engine.initialize();
	const film = await makeVideo({
		...{ seconds: 3, width: 320, height: 180 },
		// The red part is 80 of 320 pixels wide, exactly the quarter that the crop takes away, so
		// 240 blue columns remain.
		draw: (context) => {
			context.fillStyle = "red";
			context.fillRect(0, 0, 80, 180);
			context.fillStyle = "blue";
			context.fillRect(80, 0, 240, 180);
		},
	});
	const folder = await createVideoProject(film, engine);
	const session = await EditorSession.open(folder, engine);
	await session.edit("crop", (project) =>
		cropClip(project, "clip_0", { left: 0.25, top: 0, right: 1, bottom: 1 }),
	);
	const item = session.project.value.videoClips[0] as TimelineItem;
	// Both rounds write to the same path, and each reads its file before the next one replaces it.
	for (const isHeard of [true, false]) {
		const to = `${folder}proc/given.mp4`;
		await saveSeenClip(engine, folder, { item, isHeard }, to, control);
		const given = await openLocalFile(to);
		const { info } = await openMedia(given);
		expect(info).toMatchObject({ width: 240, height: 180, hasAudio: isHeard });
		const { context } = readableCanvas({ width: 240, height: 180 });
		context.drawImage(await pictureAt(given, 0.5), 0, 0);
		// Column 4 lies at the very left, where red would show if the crop had been left out.
		const [red = 0, , blue] = context.getImageData(4, 90, 1, 1).data;
		expect(red).toBeLessThan(30);
		expect(blue).toBeGreaterThan(200);
	}
	// At this speed 1.2 seconds cover 2.88 of the source, and the keyframes at 0.5 fall on second
	// 1.2 of the file. Second 1 is therefore still silent, which it would not be if the keyframes
	// were left unscaled.
	const fast = { ...item, durationSec: 1.2, speedFactor: 2.4, keyframes };
	const to = `${folder}proc/given.mp4`;
	await saveSeenClip(
		engine,
		folder,
		{ item: fast, isHeard: true },
		to,
		control,
	);
	const given = await openLocalFile(to);
	expect(await soundsAt(given, [0, 1, 2])).toEqual([false, false, true]);
	await session.close();
});

test("a picture leaves the phone without blurred faces, and as see-through as it is", async () => {
	await loadLocalFiles();
	const engine = new CompositorController(engineFiles);
	await engine.initialize();
	const { canvas, context } = readableCanvas({ width: 200, height: 100 });
	// Two opaque columns alternate with two clear ones in the left half, and the right half stays
	// clear.
	for (let x = 0; x < 100; x += 4) context.fillRect(x, 0, 2, 100);
	const [from, to] = ["projects/one/image.png", "projects/one/given.png"];
	await writeLocalFile(
		from,
		await pictureFile(await createImageBitmap(canvas), "image/png"),
	);
	// On 200 by 100 pixels the face is centred at 40, 50 and measures 40 each way, so it reaches
	// from column 20 to 60 and from row 30 to 70.
	const item = newTimelineItem({
		...{ clipId: "o", label: "", startSec: 0, durationSec: 3, fps: 0 },
		faceBlurConfig: {
			blurRadius: 50,
			targetFaces: [{ cx: 0.2, cy: 0.5, w: 0.2, h: 0.4 }],
		},
	});
	// The source is passed with localBase in front, the target as a plain local path.
	await saveSeenPicture(engine, localBase + from, item, to);
	const given = await createImageBitmap(await openLocalFile(to));
	// Without clearing, the old stripes would show through the clear parts of the saved picture.
	context.clearRect(0, 0, 200, 100);
	context.drawImage(given, 0, 0);
	// Four neighbouring pixels span one whole period of the stripes, so sharp ones hold both 0 and
	// 255.
	const alphas = (y: number, x: number) =>
		[0, 1, 2, 3].map((at) => context.getImageData(x + at, y, 1, 1).data[3]);
	const spread = (all: (number | undefined)[]) =>
		Math.max(...(all as number[])) - Math.min(...(all as number[]));
	// Inside the face the blur must even out the alpha as well, or the stripes could still be read
	// from it. The next two checks lie outside it, where stripes and clear pixels have to survive.
	expect(spread(alphas(50, 38))).toBeLessThan(60);
	expect(spread(alphas(5, 88))).toBe(255);
	expect(alphas(50, 150)).toEqual([0, 0, 0, 0]);
});

test("a cover shows the film at the chosen moment, up to its very end", async () => {
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const engine = new CompositorController(engineFiles);
	await engine.initialize();
	const folder = await createVideoProject(
		await makeVideo({ seconds: 2 }),
		engine,
	);
	const session = await EditorSession.open(folder, engine);
	// The film has 60 numbered frames, 0 to 59, at 30 a second. Second 1.01 falls into frame 30;
	// second 2 is the end, where no frame begins, so the last one is expected.
	for (const [atSec, number] of [
		[1.01, 30],
		[2, 59],
	] as const) {
		const { value: film } = session.project;
		const cover = await pictureOfFilm(engine, folder, film, atSec);
		expect(numberIn(cover)).toBe(number);
	}
	await session.close();
});

test("a sound leaves the phone as it is heard", async () => {
	await loadLocalFiles();
	const source = "projects/one/proc/audio/upload_1.wav";
	await writeLocalFile(source, toneFile(5));
	// It starts at second 3 of the film and one second into its source, yet the file has to hold
	// just the two seconds that are played, counted from 0.
	const sound = newTimelineItem({
		clipId: "audio_0",
		label: "",
		fps: 0,
		startSec: 3,
		durationSec: 2,
		trimStartSec: 1,
		contentDurationSec: 5,
		audioFilePath: source,
		keyframes,
	});
	const to = "projects/one/given.m4a";
	await saveHeardSound("projects/one/", sound, to, control.signal);
	const given = await openLocalFile(to);
	const { info } = await openMedia(given);
	expect(info.duration).toBeCloseTo(2, 1);
	// No speed is set here, so the volume's jump stays at 0.5: silent at 0.2, heard at 0.7 and
	// near the end.
	expect(await soundsAt(given, [0.2, 0.7, 1.7])).toEqual([false, true, true]);
});
