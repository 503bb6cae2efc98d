import { execFileSync, spawnSync } from "node:child_process";

function find(program) {
	const found = spawnSync("which", [program], { encoding: "utf8" });
	return found.status === 0 ? found.stdout.trim() : undefined;
}

/** The path of the Chromium that tests and measurements use, or undefined. */
export function findChromium() {
	return (
		process.env.CHROMIUM ||
		find("chromium") ||
		find("chromium-browser") ||
		find("google-chrome")
	);
}

/** Installs from Debian's packages what the tests need and this machine lacks, when this user may do so. */
export function ensureTestPrograms() {
	const missing = [];
	if (!findChromium()) missing.push("chromium");
	if (!find("ffmpeg")) missing.push("ffmpeg");
	if (missing.length === 0) return;
	const names = missing.join(" and ");
	if (process.getuid?.() !== 0 || !find("apt-get")) {
		console.error(
			`The tests need ${names}: install them (on Debian and Ubuntu: apt install ${missing.join(" ")}), or set CHROMIUM to its path.`,
		);
		process.exit(1);
	}
	console.log(`Installing ${names} for the tests …`);
	const quiet = { stdio: ["ignore", "ignore", "inherit"] };
	execFileSync("apt-get", ["update"], quiet);
	execFileSync("apt-get", ["install", "-y", ...missing], quiet);
}
