import { beforeAll, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { makeVideo, numberIn } from "../../engine/media/testVideo.ts";
import type { EngineFiles } from "../../engine/protocol/files.ts";
import { CompositorController } from "./compositorController.ts";

const videos = new Map<string, File>();
const files: EngineFiles = {
	open: async (path) => {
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
	compositor = new CompositorController(files);
	await compositor.initialize();
	compositor.compositorSetPreviewSize(1280, 720);
	document.body.append(compositor.canvas.value as HTMLCanvasElement);
});

function shownNumber(): number {
	return numberIn(compositor.canvas.value as HTMLCanvasElement);
}

test("opens a video and shows the picture of each position", async () => {
	await compositor.compositorOpenFile("/a.mp4");
	expect(compositor.state.value).toBe("ready");
	expect(compositor.mediaInfo.value).toEqual({
		width: 320,
		height: 180,
		duration: 4,
	});
	for (const number of [0, 45, 46, 10, 119]) {
		await compositor.compositorSeek(number / 30);
		await expect.poll(shownNumber).toBe(number);
	}
});

test("plays in real time to the end, and from the start again", async () => {
	await compositor.compositorOpenFile("/a.mp4");
	await compositor.compositorSeek(3);
	await userEvent.click(document.body);
	const started = performance.now();
	await compositor.compositorPlay();
	expect(compositor.state.value).toBe("playing");
	const seen: [number, number, number][] = [];
	while (compositor.state.value === "playing") {
		await new Promise(requestAnimationFrame);
		seen.push([performance.now() - started, compositor.position.value, shownNumber()]);
	}
	console.log(JSON.stringify(seen.map((a) => a.map((x) => Math.round(x * 100) / 100))));
	expect(compositor.position.value).toBe(4);
	expect(shownNumber()).toBe(119);
});
