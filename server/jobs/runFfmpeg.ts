import { spawn } from "node:child_process";
import { createInterface } from "node:readline";

/** FFmpeg could not do it, mostly for what is in the file. */
export class FfmpegError extends Error {}

/** Runs FFmpeg at a low priority; `onProgress` hears how many pictures are there. */
export async function runFfmpeg(
	args: readonly string[],
	signal: AbortSignal,
	onProgress: (pictures: number) => void = () => {},
): Promise<void> {
	const quiet = ["-hide_banner", "-loglevel", "error", "-nostdin", "-y"];
	const ffmpeg = spawn(
		"nice",
		["ffmpeg", ...quiet, "-progress", "pipe:1", ...args],
		{ signal, stdio: ["ignore", "pipe", "pipe"] },
	);
	let said = "";
	ffmpeg.stderr.on("data", (text) => {
		said = `${said}${text}`.slice(-2000);
	});
	createInterface(ffmpeg.stdout).on("line", (line) => {
		const [name, value] = line.split("=");
		if (name === "frame") onProgress(Number(value));
	});
	await new Promise<void>((done, fail) => {
		ffmpeg.once("error", fail);
		ffmpeg.once("close", (code) =>
			code === 0 ? done() : fail(new FfmpegError(said || `Exit code ${code}`)),
		);
	});
}
