// Draws the photo in this folder anew, as sharp as it should have been: "small" is what the model
// looks at, "photo" the same in the size that comes out, both as pixels of three bytes. The
// result takes the place of "photo". Says how much is done, line by line, from 0 to 1.
import { readFileSync, writeFileSync } from "node:fs";
import {
	isMainThread,
	parentPort,
	Worker,
	workerData,
} from "node:worker_threads";
import { env } from "onnxruntime-web";
import { openModel } from "./parts/openModel.ts";
import { type Picture, sharpenTile, tilesOf } from "./parts/sharpenTile.ts";

interface Task {
	small: Picture;
	photo: Picture;
	/** The number of the next tile that nobody has begun. */
	next: Int32Array;
}

if (isMainThread) await share();
else await work(workerData as Task);

/** Several threads take one tile after the other: each is as quick as if it were alone. */
async function share(): Promise<void> {
	const [width = 0, height = 0, toWidth = 0, toHeight = 0, threads = 1] =
		process.argv.slice(2).map(Number);
	const task: Task = {
		small: readPicture("small", width, height),
		photo: readPicture("photo", toWidth, toHeight),
		next: new Int32Array(new SharedArrayBuffer(4)),
	};
	const tiles = tilesOf(task.small).length;
	let done = 0;
	await Promise.all(
		Array.from({ length: Math.min(threads, tiles) }, async () => {
			const worker = new Worker(new URL(import.meta.url), { workerData: task });
			worker.on("message", () => console.log(++done / tiles));
			await new Promise((resolve, reject) => {
				worker.once("error", reject);
				worker.once("exit", resolve);
			});
		}),
	);
	if (done < tiles) throw new Error(`Only ${done} of ${tiles} tiles are there`);
	writeFileSync("photo", task.photo.data);
}

async function work({ small, photo, next }: Task): Promise<void> {
	env.wasm.numThreads = 1;
	const model = await openModel("onnxSharpen");
	const tiles = tilesOf(small);
	for (;;) {
		const tile = tiles[Atomics.add(next, 0, 1)];
		if (!tile) break;
		await sharpenTile(model, small, photo, tile);
		parentPort?.postMessage("done");
	}
	parentPort?.close();
}

function readPicture(file: string, width: number, height: number): Picture {
	const data = new Uint8ClampedArray(new SharedArrayBuffer(width * height * 3));
	data.set(readFileSync(file));
	return { width, height, data };
}
