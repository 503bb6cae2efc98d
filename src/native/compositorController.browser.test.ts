import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { makeVideo, numberIn } from "../../engine/media/testVideo.ts";
import type { Edl, EdlClip } from "../../engine/protocol/edl.ts";
import type { EngineFiles } from "../../engine/protocol/files.ts";
import { CompositorController } from "./compositorController.ts";

const videos = new Map<string, File>();
const files: EngineFiles = {
	open: async (path) => {
		if (path === "/endless.mp4") await new Promise(() => {});
		const file = videos.get(path);
		if (!file) throw new Error(`There is no "${path}".`);
		return file;
	},
	create: () => Promise.reject(new Error("Nothing is written here.")),
};

let compositor: CompositorController;

beforeAll(async () => {
	videos.set("/a.mp4", await makeVideo({ seconds: 4 }));
	videos.set("/b.mp4", await makeVideo({ seconds: 4, firstNumber: 1000 }));
	videos.set("/broken.mp4", new File(["no video"], "broken.mp4"));
	compositor = new CompositorController(files);
	await compositor.initialize();
	compositor.compositorSetPreviewSize(1280, 720);
	document.body.append(compositor.canvas.value as HTMLCanvasElement);
});

beforeEach(() => compositor.closeCompositorSession());

function shownNumber(): number {
	return numberIn(compositor.canvas.value as HTMLCanvasElement);
}

/** Every position until it plays no more. */
function watchPlayback() {
	const positions: number[] = [];
	const { position, state } = compositor;
	const stop = position.listen(() => positions.push(position.value));
	const ended = new Promise<void>((resolve) => {
		const stopWaiting = state.listen(() => {
			if (state.value === "playing") return;
			stopWaiting();
			stop();
			resolve();
		});
	});
	return { positions, ended };
}

/** Pairs of a time and the number of its picture. */
async function expectPictures(...expected: [number, number][]) {
	for (const [time, number] of expected) {
		await compositor.compositorSeek(time);
		await expect.poll(shownNumber).toBe(number);
	}
}

function clip(fields: Partial<EdlClip>): EdlClip {
	return {
		clipId: "clip",
		path: "/a.mp4",
		trimStartSec: 0,
		trimEndSec: 4,
		offsetSec: 0,
		speedFactor: 1,
		audioVolume: 100,
		...fields,
	};
}

/** Second 1 to 2 of a, then second 3 to 4 of b at double speed, then a's start. */
const cuts: Edl = {
	clips: [
		clip({ clipId: "1", trimStartSec: 1, trimEndSec: 2 }),
		clip({
			clipId: "2",
			path: "/b.mp4",
			trimStartSec: 3,
			offsetSec: 1,
			speedFactor: 2,
		}),
		clip({ clipId: "3", trimEndSec: 1, offsetSec: 1.5 }),
	],
	transitions: [],
};

/** Shows the first video and nothing else. */
async function openVideo(): Promise<void> {
	await compositor.compositorOpenEdl({ clips: [clip({})], transitions: [] });
	compositor.compositorSetCanvasSize(320, 180);
}

test("plays on while the browser does not allow sound yet", async () => {
	await openVideo();
	const { positions, ended } = watchPlayback();
	await compositor.compositorPlay();
	await expect.poll(() => compositor.position.value).toBeGreaterThan(0.3);
	// The first touch lets the sound join in, from where the picture is.
	await userEvent.click(document.body);
	await ended;
	expect(positions).toEqual([...positions].sort((a, b) => a - b));
	await expect.poll(shownNumber).toBe(119);
});

test("opens a video and shows the picture of each position", async () => {
	await openVideo();
	expect(compositor.state.value).toBe("ready");
	await expectPictures([0, 0], [1.5, 45], [1.54, 46], [0.34, 10], [9, 119]);
	expect(compositor.position.value).toBe(4);
});

test("an edited timeline shows each clip's own stretch", async () => {
	await compositor.compositorOpenEdl(cuts);
	compositor.compositorSetCanvasSize(320, 180);
	await expectPictures(
		[0, 30],
		[0.99, 59],
		[1, 1090],
		[1.26, 1105],
		[1.5, 0],
		[2.4, 27],
	);

	await compositor.compositorIsolateClip(1);
	expect(compositor.mediaInfo.value?.duration).toBe(0.5);
	await expectPictures([0, 1090], [0.26, 1105]);
	// A job gives it other media meanwhile: it fills the picture still.
	compositor.compositorSetCanvasSize(180, 320);
	videos.set("/c.mp4", videos.get("/b.mp4") as File);
	const [first, second, third] = cuts.clips as [EdlClip, EdlClip, EdlClip];
	const clips = [first, { ...second, path: "/c.mp4" }, third];
	await compositor.compositorOpenEdl({ ...cuts, clips });
	expect(compositor.mediaInfo.value).toMatchObject({ width: 320, height: 180 });
	await expectPictures([0, 1090], [0.26, 1105]);
	compositor.compositorSetCanvasSize(320, 180);
	await compositor.compositorRestoreComposite();
	expect(compositor.position.value).toBeCloseTo(1.26);
	await expect.poll(shownNumber).toBe(1105);
	// It stands as in the film.
	await compositor.compositorIsolateClip(1, { turns: 1, isMirrored: false });
	expect(compositor.mediaInfo.value).toMatchObject({ width: 180, height: 320 });
	await compositor.compositorRestoreComposite();
});

test("what is seen now waits for no other clip", async () => {
	const [first, second] = cuts.clips as [EdlClip, EdlClip];
	const clips = [first, { ...second, path: "/endless.mp4" }];
	await compositor.compositorOpenEdl({ ...cuts, clips });
	compositor.compositorSetCanvasSize(320, 180);
	await expectPictures([0, 30], [0.5, 45]);
});

test("plays across cuts in real time, to the end", async () => {
	await compositor.compositorOpenEdl(cuts);
	compositor.compositorSetCanvasSize(320, 180);
	await userEvent.click(document.body);
	const { positions, ended } = watchPlayback();
	await compositor.compositorPlay();
	const started = performance.now();
	expect(compositor.state.value).toBe("playing");
	await ended;
	const tookSec = (performance.now() - started) / 1000;
	expect(tookSec).toBeGreaterThan(2.4);
	// A busy machine plays with stops.
	expect(tookSec).toBeLessThan(60);
	expect(positions).toEqual([...positions].sort((a, b) => a - b));
	expect(positions.length).toBeGreaterThan(2);
	expect(compositor.position.value).toBe(2.5);
	await expect.poll(shownNumber).toBe(29);
});

test("the newest of many seeks wins", async () => {
	await openVideo();
	const seeks = [];
	for (let number = 0; number < 100; number++)
		seeks.push(compositor.compositorSeek(number / 30));
	await Promise.all(seeks);
	await expect.poll(shownNumber).toBe(99);
});

test("a file that cannot be shown is refused with the reason", async () => {
	await expect(compositor.compositorProbe("/broken.mp4")).rejects.toThrow(
		"not a video",
	);
	await expect(compositor.compositorProbe("/gone.mp4")).rejects.toThrow(
		"There is no",
	);
});

test("another engine goes on where a failed one was", async () => {
	const workers: Worker[] = [];
	const RealWorker = Worker;
	vi.stubGlobal(
		"Worker",
		class extends RealWorker {
			constructor(...args: ConstructorParameters<typeof Worker>) {
				super(...args);
				workers.push(this);
			}
		},
	);
	const failing = new CompositorController(files);
	await failing.initialize();
	failing.compositorSetPreviewSize(1280, 720);
	await failing.compositorOpenEdl(cuts);
	failing.compositorSetCanvasSize(320, 180);
	await failing.compositorSeek(1.26);
	const shown = () =>
		numberIn(failing.canvas.value as unknown as HTMLCanvasElement);
	await expect.poll(shown).toBe(1105);

	const now = performance.now.bind(performance);
	vi.spyOn(performance, "now").mockImplementation(() => now() + 60_000);
	workers[0]?.dispatchEvent(new ErrorEvent("error", { message: "gone" }));
	vi.restoreAllMocks();
	vi.unstubAllGlobals();
	expect(workers).toHaveLength(2);
	await expect.poll(shown).toBe(1105);
	expect(failing.position.value).toBeCloseTo(1.26);
});
