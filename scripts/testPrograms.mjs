import { execFileSync } from "node:child_process";
import { existsSync } from "node:fs";
import { findChromium, findProgram } from "./chromium.mjs";

/** Installs what the tests need and this machine lacks, from Debian's packages, when this user may do so. */
export function ensureTestPrograms() {
	const missing = [];
	if (!findChromium()) missing.push("chromium");
	if (!findProgram("ffmpeg")) missing.push("ffmpeg");
	const mayInstall = process.getuid?.() === 0 && findProgram("apt-get");
	if (missing.length && !mayInstall) {
		console.error(
			`The tests need ${missing.join(" and ")}: install them (on Debian and Ubuntu: apt install ${missing.join(" ")}), or set CHROMIUM to its path.`,
		);
		process.exit(1);
	}
	// Without these the server is tried with its own database and folder only.
	if (mayInstall && !existsSync("/usr/lib/postgresql"))
		missing.push("postgresql");
	if (mayInstall && !existsSync("/usr/lib/python3/dist-packages/swift"))
		missing.push("python3-swift");
	if (missing.length === 0) return;
	console.log(`Installing ${missing.join(", ")} for the tests …`);
	const quiet = { stdio: ["ignore", "ignore", "inherit"] };
	execFileSync("apt-get", ["update"], quiet);
	execFileSync("apt-get", ["install", "-y", ...missing], quiet);
}
