/*
 * Makes a dark, noisy film in a temporary folder, then has both ffmpeg's filters and the server's
 * own enhance job clear it, and reports the middle ratio of their times. The job is TypeScript of
 * the server, so a Vite server without a port or file watching loads it.
 */
import { execFile } from "node:child_process";
import { mkdtemp, rm } from "node:fs/promises";
import { join } from "node:path";
import { promisify } from "node:util";
import { createServer } from "vite";
import { root } from "../scripts/install.mjs";

// Clearing a dark, noisy film on the server, against ffmpeg's own filters for the same.

const run = promisify(execFile);
const rounds = 3;
const film =
	"-f lavfi -i testsrc2=s=1280x720:r=30:d=10,eq=brightness=-0.3:contrast=0.6,noise=alls=12:allf=t -f lavfi -i sine=440:d=10 -c:v libx264 -preset veryfast -crf 20 -g 60 -pix_fmt yuv420p -c:a aac in.mp4";
const native =
	"-i in.mp4 -vf hqdn3d=6:9:18:9,eq=gamma=1.8:saturation=1.2,cas=0.45 -c:v libx264 -preset veryfast -crf 18 -pix_fmt yuv420p -c:a copy -movflags +faststart native.mp4";

export default async function ({ folder, report }) {
	const cwd = await mkdtemp(join(folder, "enhance-"));
	// Arguments are split at each space, so none may contain one. `-y` lets later rounds write
	// over `native.mp4`.
	const ffmpeg = async (args) => {
		const began = performance.now();
		await run("ffmpeg", ["-y", "-v", "error", ...args.split(" ")], { cwd });
		return performance.now() - began;
	};
	const server = await createServer({
		root,
		configFile: false,
		appType: "custom",
		logLevel: "error",
		server: { middlewareMode: true, hmr: false, watch: null },
	});
	try {
		const { work } = await server.ssrLoadModule(
			"/server/jobs/video/enhance.ts",
		);
		const { openFilm } = await server.ssrLoadModule("/server/jobs/openFilm.ts");
		await ffmpeg(film);
		// The job needs a signal, but the controller isn't kept, so nothing aborts it.
		const { signal } = new AbortController();
		const surroundings = { folder: cwd, signal, niceness: 0 };
		const video = await openFilm(join(cwd, "in.mp4"), surroundings);
		const ratios = [];
		for (let round = 0; round < rounds; round++) {
			// Both run in the same round, so a machine that slows down between rounds hardly moves
			// the ratio.
			const usual = await ffmpeg(native);
			const began = performance.now();
			await work({
				...surroundings,
				files: { video },
				options: {},
				output: "out.mp4",
				onProgress() {},
			});
			ratios.push((performance.now() - began) / usual);
		}
		ratios.sort((a, b) => a - b);
		// With 3 rounds, `3 >> 1` is 1, the middle of the sorted ratios.
		report("film-enhance", ratios[rounds >> 1], "×");
	} finally {
		await server.close();
		await rm(cwd, { recursive: true });
	}
}
