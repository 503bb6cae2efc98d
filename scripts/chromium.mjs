import { spawnSync } from "node:child_process";

/** Where a program lies, or undefined. */
export function findProgram(name) {
	const found = spawnSync("which", [name], { encoding: "utf8" });
	return found.status === 0 ? found.stdout.trim() : undefined;
}

/** The path of the Chromium that tests and measurements use, or undefined. */
export function findChromium() {
	return (
		process.env.CHROMIUM ||
		findProgram("chromium") ||
		findProgram("chromium-browser") ||
		findProgram("google-chrome")
	);
}

/** One that has no windows, whose own surface costs tests as much as the app, where it is there. */
export function findWindowlessChromium() {
	return (
		process.env.CHROMIUM ||
		findProgram("chromium-headless-shell") ||
		findChromium()
	);
}
