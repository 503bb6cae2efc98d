import { testClip } from "../engine/render/testProject.ts";
import type { CompositorController } from "../src/native/compositorController.ts";
import type { Bench } from "./bench.ts";
import { benchEngine } from "./engine.ts";

// Whether saving a long film takes more memory than saving a short one.

const settings = {
	outputPath: "film.mp4",
	width: 640,
	height: 360,
	fps: 30,
	bitrate: 4_000_000,
	audioBitrate: 128_000,
	muted: false,
};

/** The most that the browser holds while it saves so many minutes, in MB. */
async function memoryOf(
	minutes: number,
	engine: CompositorController,
	bench: Bench,
): Promise<number> {
	const clips = Array.from({ length: minutes }, (_, minute) =>
		testClip(`clip_${minute}`, {
			path: "minute.mp4",
			trimEndSec: 60,
			offsetSec: minute * 60,
		}),
	);
	await engine.compositorOpenEdl({ clips, transitions: [] });
	engine.compositorSetCanvasSize(640, 360);
	let isDone = false;
	const film = engine.startCompositorExport(settings).finally(() => {
		isDone = true;
	});
	let peak = 0;
	while (!isDone) {
		peak = Math.max(peak, await bench.memory());
		await new Promise((resolve) => setTimeout(resolve, 100));
	}
	await film;
	return peak;
}

export default async function (bench: Bench) {
	await bench.ffmpeg(
		"-f lavfi -i testsrc2=s=640x360:r=30:d=60,noise=alls=20:allf=t -f lavfi -i sine=440:d=60:r=48000 -c:v libx264 -preset ultrafast -b:v 4M -g 60 -pix_fmt yuv420p -c:a aac minute.mp4",
	);
	const minute = await (await fetch(bench.url("minute.mp4"))).blob();
	const folder = await navigator.storage.getDirectory();
	const engine = await benchEngine(
		async () => new File([minute], "minute.mp4"),
		async (path) => {
			await folder.getFileHandle(path, { create: true });
			return {
				place: path,
				commit: async () => {},
				discard: () => folder.removeEntry(path),
			};
		},
	);
	engine.compositorSetPreviewSize(0, 0);
	// The first one also loads the programs.
	await memoryOf(1, engine, bench);
	// What is held goes up and down by some MB. Ten minutes in one film and in ten films
	// have equally many moments to meet its highest.
	const short: number[] = [];
	for (let film = 0; film < 10; film++)
		short.push(await memoryOf(1, engine, bench));
	short.sort((a, b) => a - b);
	const long = await memoryOf(10, engine, bench);
	const highest = short.at(-1) as number;
	bench.report("memory.1min.median", short[5] as number, "MB");
	bench.report("memory.1min.highest", highest, "MB");
	bench.report("memory.10min", long, "MB");
	bench.report("memory", long / highest, "×");
}
