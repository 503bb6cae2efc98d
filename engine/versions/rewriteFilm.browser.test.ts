import { expect, test } from "vitest";
import { startVersionMaker } from "../../src/native/versionMaker.ts";
import {
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../src/platform/files/localFiles.ts";
import twoSounds from "../media/fixtures/twoSounds.mp4?url";
import { openMedia } from "../media/openMedia.ts";
import { pictureBitmap } from "../media/pictureBitmap.ts";
import { makeVideo } from "../media/testVideo.ts";

const [width, height] = [320, 180];
const stillSec = 110;
const seconds = stillSec + 1;

/** As phones record their screen: pictures come only where something changes. */
function recording(): Promise<File> {
	const page = new OffscreenCanvas(width, 3 * height);
	const paint = page.getContext("2d") as OffscreenCanvasRenderingContext2D;
	paint.fillStyle = "#fff";
	paint.fillRect(0, 0, width, 3 * height);
	paint.fillStyle = "#000";
	paint.font = "11px sans-serif";
	for (let line = 0; line < 90; line++)
		paint.fillText(`${line} `.repeat(60), 4, 12 * line);
	const still = Array.from({ length: stillSec }, (_, second) => second);
	const moving = Array.from({ length: 30 }, (_, i) => stillSec + i / 30);
	return makeVideo({
		...{ seconds, width, height, sound: false, bitrate: 3_000_000 },
		keyFrameEverySec: 20,
		times: [...still, ...moving],
		draw: (context, timeSec) =>
			context.drawImage(page, 0, -Math.max(0, timeSec - stillSec) * 300),
	});
}

async function pixelsAt(film: Blob, timeSec: number) {
	const media = await openMedia(film);
	const pictures = media.pictures();
	const picture = await pictures?.frameAt(timeSec);
	if (!picture) throw new Error("There is no picture.");
	const bitmap = pictureBitmap(picture, width * height);
	picture.close();
	pictures?.close();
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(bitmap, 0, 0);
	media.close();
	return context.getImageData(0, 0, width, height).data;
}

test("a recorded screen that begins still stays sharp where it moves", async () => {
	await loadLocalFiles();
	const film = await recording();
	await writeLocalFile("pace/recording.mp4", film);
	const maker = startVersionMaker({ change: async (picture) => picture });
	await maker.calls.changePictures(
		...(["pace/recording.mp4", "pace/changed.mp4"] as const),
		[0, 1],
		undefined,
		() => {},
	);
	maker.end();
	const changed = await openLocalFile("pace/changed.mp4");
	const before = await pixelsAt(film, seconds - 0.5);
	const after = await pixelsAt(changed, seconds - 0.5);
	const error = before.reduce(
		(sum, value, at) => sum + (value - (after[at] as number)) ** 2,
		0,
	);
	expect(Math.sqrt(error / before.length)).toBeLessThan(6);
});

test("of two sounds a film keeps the one that was heard: not every browser plays the first", async () => {
	await loadLocalFiles();
	const film = await (await fetch(twoSounds)).blob();
	await writeLocalFile("sounds/film.mp4", film);
	const maker = startVersionMaker({ change: async (picture) => picture });
	const { cutOut, takeSound } = maker.calls;
	await cutOut("sounds/film.mp4", "sounds/part.mp4", [0, 0.4]);
	await takeSound("sounds/film.mp4", "sounds/sound.mp4");
	maker.end();
	for (const [name, kind] of [
		["part", "video"],
		["sound", "audio"],
	]) {
		const media = await openMedia(await openLocalFile(`sounds/${name}.mp4`));
		expect(media.info).toMatchObject({ kind, hasAudio: true });
		media.close();
	}
});
