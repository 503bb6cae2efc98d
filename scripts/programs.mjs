import { spawn } from "node:child_process";
import { once } from "node:events";
import { existsSync } from "node:fs";
import { findChromium, findProgram } from "./chromium.mjs";

/** Whether this user may install Debian's packages. */
const mayInstall = () =>
	process.getuid?.() === 0 && Boolean(findProgram("apt-get"));

/** False when it did not work, which is told. */
async function install(packages, purpose) {
	console.log(`Installing ${packages.join(", ")} for ${purpose} …`);
	const command = `apt-get update && apt-get install -y ${packages.join(" ")}`;
	const installer = spawn("sh", ["-c", command], {
		stdio: ["ignore", "ignore", "inherit"],
	});
	const [code] = await once(installer, "exit");
	return code === 0;
}

/** Installs what the tests need and this machine lacks, when this user may do so. */
export async function ensureTestPrograms() {
	const missing = [];
	if (!findChromium()) missing.push("chromium");
	if (!findProgram("ffmpeg")) missing.push("ffmpeg");
	if (missing.length && !mayInstall()) {
		console.error(
			`The tests need ${missing.join(" and ")}: install them (on Debian and Ubuntu: apt install ${missing.join(" ")}), or set CHROMIUM to its path.`,
		);
		process.exit(1);
	}
	// Without these the server is tried with its own database and folder only.
	if (mayInstall() && !existsSync("/usr/lib/postgresql"))
		missing.push("postgresql");
	if (mayInstall() && !existsSync("/usr/lib/python3/dist-packages/swift"))
		missing.push("python3-swift");
	if (missing.length && !(await install(missing, "the tests"))) process.exit(1);
}

/** The same for what the server's work needs; without it the server does the rest. */
export async function ensureServerPrograms() {
	if (findProgram("ffmpeg")) return;
	if (mayInstall() && (await install(["ffmpeg"], "the server's work"))) return;
	const installer = findProgram("brew") ? "brew" : "sudo apt";
	console.log(
		`Tools that the server works for are left out. To have them: ${installer} install ffmpeg`,
	);
}
