import { execFileSync, spawnSync } from "node:child_process";

/** The path of the Chromium that tests and measurements use, or undefined. */
export function findChromium() {
	if (process.env.CHROMIUM) return process.env.CHROMIUM;
	for (const name of ["chromium", "chromium-browser", "google-chrome"]) {
		const found = spawnSync("which", [name], { encoding: "utf8" });
		if (found.status === 0) return found.stdout.trim();
	}
	return undefined;
}

/** Installs Debian's Chromium when it is missing and this user may do so. */
export function ensureChromium() {
	const found = findChromium();
	if (found) return found;
	if (
		process.getuid?.() === 0 &&
		spawnSync("which", ["apt-get"]).status === 0
	) {
		console.log("Installing Chromium for the tests …");
		const quiet = { stdio: ["ignore", "ignore", "inherit"] };
		execFileSync("apt-get", ["update"], quiet);
		execFileSync("apt-get", ["install", "-y", "chromium"], quiet);
		const installed = findChromium();
		if (installed) return installed;
	}
	console.error(
		"The tests need Chromium: install it (on Debian and Ubuntu: apt install chromium) or set CHROMIUM to its path.",
	);
	process.exit(1);
}
