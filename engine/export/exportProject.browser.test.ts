import { beforeAll, expect, test } from "vitest";
import { cdp } from "vitest/browser";
import { CompositorController } from "../../src/native/compositorController.ts";
import type { Media } from "../media/media.ts";
import { openMedia } from "../media/openMedia.ts";
import { makeVideo, numberIn } from "../media/testVideo.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { StackTrack } from "../protocol/stack.ts";
import { testBox, testClip, testTrack } from "../render/testProject.ts";

const saved = new Map<string, File>();
const staged = new Set<string>();
/** The next export never gets its file. */
let standsStill = false;
const files: EngineFiles = {
	open: async (path) => {
		const file = saved.get(path);
		if (!file) throw new Error(`There is no "${path}".`);
		return file;
	},
	create: async (path) => {
		if (standsStill) {
			standsStill = false;
			return new Promise(() => {});
		}
		const folder = await navigator.storage.getDirectory();
		const name = `staged-${staged.size}`;
		const handle = await folder.getFileHandle(name, { create: true });
		staged.add(name);
		return {
			place: name,
			commit: async () => {
				saved.set(path, await handle.getFile());
			},
			discard: () => folder.removeEntry(name),
		};
	},
};

let compositor: CompositorController;
const settings = {
	outputPath: "/film.mp4",
	width: 320,
	height: 180,
	fps: 30,
	bitrate: 1_000_000,
	audioBitrate: 96_000,
	muted: false,
};

beforeAll(async () => {
	// Phones film each picture a little early or late.
	const times = Array.from({ length: 120 }, (_, i) =>
		Math.max(0, i / 30 + 0.003 * Math.sin(i * i)),
	);
	saved.set("/a.mp4", await makeVideo({ seconds: 4, times }));
	saved.set("/b.mp4", await makeVideo({ seconds: 4, firstNumber: 1000 }));
	compositor = new CompositorController(files);
	await compositor.initialize();
	compositor.compositorSetPreviewSize(1280, 720);
});

async function open(tracks: StackTrack[] = [], repeat = 1): Promise<void> {
	const clips = Array.from({ length: repeat }, (_, i) => [
		testClip(`a${i}`, {
			path: "/a.mp4",
			trimStartSec: 1,
			trimEndSec: 3,
			offsetSec: i * 3.4,
		}),
		testClip(`b${i}`, {
			path: "/b.mp4",
			trimEndSec: 2.8,
			offsetSec: i * 3.4 + 2,
			speedFactor: 2,
		}),
	]).flat();
	await compositor.compositorOpenEdl({ clips, transitions: [] });
	compositor.compositorSetCanvasSize(320, 180);
	compositor.compositorStackMutate({ op: "set_all", tracks });
}

async function exported(): Promise<Media> {
	saved.delete(settings.outputPath);
	await compositor.startCompositorExport(settings);
	return openMedia(saved.get(settings.outputPath) as File);
}

/** When sounds begin, in seconds. */
async function beeps(film: Media): Promise<number[]> {
	const times: number[] = [];
	let quietSince = Number.NEGATIVE_INFINITY;
	for await (const sample of film.sound(0)) {
		const values = new Float32Array(sample.numberOfFrames);
		sample.copyTo(values, { planeIndex: 0, format: "f32-planar" });
		for (const [i, value] of values.entries()) {
			if (Math.abs(value) < 0.1) continue;
			const time = sample.timestamp + i / sample.sampleRate;
			if (time - quietSince > 0.1) times.push(time);
			quietSince = time;
		}
		sample.close();
	}
	return times;
}

async function pictureAt(film: Media, timeSec: number) {
	const reader = film.pictures();
	const picture = await reader?.frameAt(timeSec);
	if (!picture) throw new Error("The film has no pictures.");
	return {
		image: picture.image,
		[Symbol.dispose]() {
			picture.close();
			reader?.close();
		},
	};
}

test("saves cut clips as a film that plays anywhere, sound in step", async () => {
	await open();
	const film = await exported();
	expect(film.info).toMatchObject({
		width: 320,
		height: 180,
		fps: 30,
		codec: "avc",
		container: "MP4",
		hasAudio: true,
	});
	expect(film.info.duration).toBeCloseTo(3.4, 1);
	expect(compositor.exportProgress.value).toBe(1);
	expect(compositor.state.value).not.toBe("exporting");

	const numbers = [];
	for (const sec of [0, 0.5, 1.99, 2.01, 3, 3.39]) {
		using picture = await pictureAt(film, sec);
		numbers.push(numberIn(picture.image));
	}
	expect(numbers).toEqual([30, 45, 89, 1000, 1060, 1082]);
	// Each second of the sources begins with a beep; the second clip runs twice as fast.
	const sounds = await beeps(film);
	expect(sounds).toHaveLength(5);
	for (const [i, sec] of [0, 1, 2, 2.5, 3].entries())
		expect(Math.abs((sounds[i] as number) - sec)).toBeLessThan(0.02);

	const start = await (saved.get(settings.outputPath) as File)
		.slice(0, 64)
		.text();
	expect(start.indexOf("moov")).toBeGreaterThan(0);
});

test("what is saved is what was shown", async () => {
	const project = testTrack("", { endSec: 3.4 });
	await open([
		{
			...project,
			type: "color",
			trackId: "warm",
			paramsJson: JSON.stringify({ colorRed: 60 }),
		},
		{
			...project,
			...testBox,
			type: "video_overlay",
			trackId: "overlay",
			overlayId: "overlay",
			mediaOverlayPath: "/b.mp4",
			overlayTrimStartSec: 0.5,
			chromaKey: false,
			speedFactor: 1,
		},
	]);
	const film = await exported();
	const preview = compositor.canvas.value as HTMLCanvasElement;
	for (const frame of [0, 20, 59, 60, 95]) {
		await compositor.compositorSeek(frame / 30);
		using picture = await pictureAt(film, frame / 30);
		// The page shows a drawn picture with its next refresh.
		await expect.poll(() => difference(preview, picture.image)).toBeLessThan(4);
	}
});

test("cancelling leaves no file and the project ready", async () => {
	await open([], 20);
	saved.delete(settings.outputPath);
	const film = compositor.startCompositorExport(settings);
	await expect.poll(() => compositor.exportProgress.value).toBeGreaterThan(0);
	expect(compositor.state.value).toBe("exporting");
	compositor.cancelCompositorExport();
	await expect(film).rejects.toThrow();
	expect(compositor.state.value).not.toBe("exporting");
	await expectNothingLeft();
});

test("an export that stands still begins anew, or ends as soon as it is cancelled", async () => {
	await open();
	saved.delete(settings.outputPath);
	// The second time, the engine has only just taken another one's place.
	for (let time = 0; time < 2; time++) {
		standsStill = true;
		const cancelled = compositor.startCompositorExport(settings);
		await expect.poll(() => standsStill).toBe(false);
		compositor.cancelCompositorExport();
		await expect(cancelled).rejects.toThrow("Cancelled");
		expect(saved.has(settings.outputPath)).toBe(false);
	}

	standsStill = true;
	await compositor.startCompositorExport(settings, 15);
	const film = await openMedia(saved.get(settings.outputPath) as File);
	expect(film.info.duration).toBeCloseTo(3.4, 1);
});

test("says so when the storage is full", async () => {
	await open([], 4);
	saved.delete(settings.outputPath);
	const { usage = 0 } = await navigator.storage.estimate();
	const session = cdp() as unknown as {
		send(method: string, options: object): Promise<void>;
	};
	const { origin } = location;
	const quota = { origin, quotaSize: usage + 50_000 };
	await session.send("Storage.overrideQuotaForOrigin", quota);
	try {
		await expect(compositor.startCompositorExport(settings)).rejects.toThrow(
			"There isn't enough free space",
		);
	} finally {
		await session.send("Storage.overrideQuotaForOrigin", { origin });
	}
	await expectNothingLeft();
});

test("names what cannot be read", async () => {
	await open();
	const whole = saved.get("/b.mp4") as File;
	saved.delete("/b.mp4");
	await open();
	for (const muted of [false, true])
		await expect(
			compositor.startCompositorExport({ ...settings, muted }),
		).rejects.toMatchObject({ problem: "unreadableMedia", itemId: "b0" });
	saved.set("/b.mp4", whole);
	await expectNothingLeft();
});

async function expectNothingLeft(): Promise<void> {
	expect(saved.has(settings.outputPath)).toBe(false);
	const folder = await navigator.storage.getDirectory();
	const newest = `staged-${staged.size - 1}`;
	await expect(folder.getFileHandle(newest)).rejects.toThrow();
}

/** How far two pictures are apart on average, of 255. */
function difference(one: CanvasImageSource, two: CanvasImageSource): number {
	const [first, second] = [one, two].map((image) => {
		const context = new OffscreenCanvas(80, 45).getContext("2d", {
			willReadFrequently: true,
		}) as OffscreenCanvasRenderingContext2D;
		context.drawImage(image, 0, 0, 80, 45);
		return context.getImageData(0, 0, 80, 45).data;
	}) as [Uint8ClampedArray, Uint8ClampedArray];
	const sum = first.reduce(
		(sum, value, i) => sum + Math.abs(value - (second[i] as number)),
		0,
	);
	return sum / first.length;
}
