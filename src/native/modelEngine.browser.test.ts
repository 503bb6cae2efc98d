import { afterEach, expect, test, vi } from "vitest";
import { EngineStuckError } from "../../engine/worker/engineWorker.ts";
import { loadLocalFiles } from "../platform/files/localFiles.ts";
import { ModelWorker } from "./modelEngine.ts";

const photo = new URL(
	"../../engine/models/fixtures/astronaut.jpg",
	import.meta.url,
);
const astronaut = async () =>
	createImageBitmap(await (await fetch(photo)).blob());

afterEach(() => {
	vi.unstubAllGlobals();
});

test("what several threads never finish is done by one", async () => {
	await loadLocalFiles();
	const { Worker } = globalThis;
	const neverLoads = URL.createObjectURL(new Blob([]));
	const made: (string | undefined)[] = [];
	vi.stubGlobal(
		"Worker",
		class extends Worker {
			constructor(address: string | URL, options: WorkerOptions = {}) {
				const { name } = options;
				made.push(name);
				super(name === "em-pthread" ? neverLoads : address, options);
			}
		},
	);
	const engine = new ModelWorker({}, 40);
	expect(await engine.calls.findFaces(await astronaut())).toHaveLength(1);
	engine.end();
	expect(made).toContain("em-pthread");
	expect(made.at(-1)).toBe("model engine");
});

test("pictures that are looked at together are not taken for each other", async () => {
	await loadLocalFiles();
	const picture = await astronaut();
	const { width, height } = picture;
	const mirror = new OffscreenCanvas(width, height);
	const context = mirror.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.scale(-1, 1);
	context.drawImage(picture, -width, 0);
	const engine = new ModelWorker();
	const pictures = [picture, mirror.transferToImageBitmap()];
	const found = await Promise.all(
		pictures.map((each) => engine.calls.glanceAtFaces(each)),
	);
	engine.end();
	const [here = 0, there = 0] = found.map(([face]) =>
		face ? face.x + face.width / 2 : 0,
	);
	expect(Math.abs(here - there)).toBeGreaterThan(0.05);
	expect(here + there).toBeCloseTo(1, 1);
});

test("a question ends also where nobody ever answers", async () => {
	await loadLocalFiles();
	const { Worker } = globalThis;
	const neverAnswers = URL.createObjectURL(new Blob([]));
	vi.stubGlobal(
		"Worker",
		class extends Worker {
			constructor() {
				super(neverAnswers);
			}
		},
	);
	const engine = new ModelWorker({}, 3);
	await expect(
		engine.calls.findFaces(await astronaut()),
	).rejects.toBeInstanceOf(EngineStuckError);
	expect(engine.isRunning).toBe(false);
});
