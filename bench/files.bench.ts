/*
 * Times writing a 64 MB file, copying it and reading the copy back. The order matters, because
 * each step needs the file that the one before left.
 */
import {
	copyLocalFile,
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../src/platform/files/localFiles.ts";
import type { Bench } from "./bench.ts";

async function time(step: () => Promise<unknown>): Promise<number> {
	const began = performance.now();
	await step();
	return performance.now() - began;
}

export default async function (bench: Bench) {
	await loadLocalFiles();
	const video = new Blob([new Uint8Array(64 << 20)]);
	const write = await time(() => writeLocalFile("tmp/bench.mp4", video));
	bench.report("files.write64MB", write, "ms");
	const copy = await time(() => copyLocalFile("tmp/bench.mp4", "tmp/copy.mp4"));
	bench.report("files.copyAgainstWrite", copy / write, "×");
	// Opening a file need not read it; `arrayBuffer` brings its bytes into memory within the timed
	// step.
	const read = await time(async () =>
		(await openLocalFile("tmp/copy.mp4")).arrayBuffer(),
	);
	bench.report("files.read64MB", read, "ms");
}
