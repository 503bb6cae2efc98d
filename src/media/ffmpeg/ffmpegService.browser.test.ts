/*
 * Runs real FFmpeg commands on a generated three-second video in the browser's local files. The
 * tests share the source and result paths, so each command overwrites or keeps what an earlier
 * test left there. They cover conversion, measuring, failure, the order of the queue and the
 * closing of a project.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import { openMedia } from "../../../engine/media/openMedia.ts";
import { makeVideo } from "../../../engine/media/testVideo.ts";
import {
	listLocalFiles,
	loadLocalFiles,
	localFileExists,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { FfmpegService } from "./ffmpegService.ts";
import { ffprobeMediaInformation } from "./ffprobeStreamInfo.ts";

/**
 * Blanks, quotes and a semicolon would split a command given as one string; here each argument is
 * an element of its own.
 */
const source = '/data/projects/one/my clip\'s; "first".mp4';
const result = "/data/projects/one/result.mp4";
let service: FfmpegService;

beforeAll(async () => {
	await loadLocalFiles();
	await writeLocalFile(source, await makeVideo({ seconds: 3, sound: false }));
});

// A new service has an empty queue and no closed projects, so no test inherits them.
beforeEach(() => {
	service = new FfmpegService();
});

/**
 * Splitting at "|" keeps each argument whole. The path comes last, as the output.
 */
const scaled = (to: string) =>
	`-vf|scale=160:90|-c:v|libx264|-preset|ultrafast|-movflags|+faststart|${to}`.split(
		"|",
	);

test("converts a file whose name holds blanks and quotes, and tells its progress", async () => {
	const progress: number[] = [];
	const done = await service.runFfmpegCommand(
		["-i", source, ...scaled(result)],
		{ onProgress: (fraction) => progress.push(fraction) },
	);
	expect(done).toBe(true);
	const { info } = await openMedia(await openLocalFile(result));
	expect(info).toMatchObject({ width: 160, height: 90, codec: "avc" });
	expect(info.duration).toBeCloseTo(3, 1);
	expect(progress.at(-1)).toBeGreaterThan(0.9);
});

test("measures a file", async () => {
	const { streams, format } = (await ffprobeMediaInformation(source)) ?? {};
	expect(streams?.[0]).toMatchObject({ width: 320, r_frame_rate: "30/1" });
	expect(Number(format?.duration)).toBeCloseTo(3, 1);
});

test("a command that fails leaves what was there", async () => {
	// The earlier content shows whether a failed command touches its output's place.
	await writeLocalFile(result, "earlier");
	const files = listLocalFiles("projects/one");
	const done = await service.runFfmpegCommand([
		"-i",
		source,
		"-vf",
		"nonsense",
		result,
	]);
	expect(done).toBe(false);
	expect(await (await openLocalFile(result)).text()).toBe("earlier");
	// The same list of files as before means that nothing half-written stayed behind either.
	expect(listLocalFiles("projects/one")).toEqual(files);
});

test("queued commands run one by one, others beside them", async () => {
	// Each progress report adds a name, and the end of a command adds the name with "done".
	const order: string[] = [];
	const command = (name: string, runImmediately = false) =>
		service
			.runFfmpegCommand(
				[
					"-i",
					source,
					"-t",
					"0.1",
					...scaled(`/data/projects/one/${name}.mp4`),
				],
				{ runImmediately, onProgress: () => order.push(name) },
			)
			.then(() => order.push(`${name} done`));
	await Promise.all([
		command("first"),
		command("second"),
		command("beside", true),
	]);
	// The first report of "second" may only come after "first" has ended. If it never reported,
	// `indexOf` would give -1 and the test would fail too.
	expect(order.indexOf("first done")).toBeLessThan(order.indexOf("second"));
	expect(order.indexOf("beside done")).toBeLessThan(
		order.indexOf("second done"),
	);
	await service.waitFfmpegQueueIdle();
});

test("closing a project ends its commands, also waiting ones, and no others", async () => {
	// The input repeats without end, so only a cancellation can finish these commands.
	const endless = ["-stream_loop", "-1", "-i", source, ...scaled(result)];
	const other = "/data/projects/two/clip.mp4";
	const commands = [
		service.runFfmpegCommand(endless),
		service.runFfmpegCommand(endless),
		service.runFfmpegCommand(["-f", "lavfi", "-i", "color=d=1", other]),
	];
	// By now the first command has its session, while the other two wait behind it in the queue.
	await new Promise((resolve) => setTimeout(resolve, 500));
	service.stopFfmpegService("projects/one/");
	// The first is aborted, the second is refused when its turn comes, and the third names no path
	// in the closed folder, so it runs.
	expect(await Promise.all(commands)).toEqual([false, false, true]);
	expect(localFileExists(other)).toBe(true);
	service.resumeFfmpegService("projects/one/");
	const again = ["-i", source, "-t", "0.1", ...scaled(result)];
	expect(await service.runFfmpegCommand(again)).toBe(true);
});
