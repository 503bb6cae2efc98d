import { expect, test, vi } from "vitest";
import { loadLocalFiles } from "../platform/files/localFiles.ts";
import { ModelWorker } from "./modelEngine.ts";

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
	const photo = new URL(
		"../../engine/models/fixtures/astronaut.jpg",
		import.meta.url,
	);
	const picture = await createImageBitmap(await (await fetch(photo)).blob());
	const engine = new ModelWorker({}, 40);
	expect(await engine.calls.findFaces(picture)).toHaveLength(1);
	engine.end();
	expect(made).toContain("em-pthread");
	expect(made.at(-1)).toBe("model engine");
});
