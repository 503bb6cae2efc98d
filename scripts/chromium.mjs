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
