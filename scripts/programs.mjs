import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";
import { fileURLToPath } from "node:url";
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

/** Writes down what is said in English; its model is a package of its own. */
const speech = ["pocketsphinx", "pocketsphinx-en-us"];

/** Without these, tests are left out or take longer. */
const forMoreTests = [
	...speech,
	// Without windows, browsers need half the time.
	"chromium-headless-shell",
	// Other databases and stores than the server's own.
	...["postgresql", "python3-swift"],
	// What stands before the server where many people come.
	"nginx",
	// Firefox, and a screen for it and for Safari's engine, which needs all the others.
	...["firefox-esr", "xvfb"],
	...["gir1.2-webkit2-4.1", "python3-gi", "gstreamer1.0-libav"],
	...["good", "bad", "ugly"].map((kind) => `gstreamer1.0-plugins-${kind}`),
];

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
	if (missing.length && !(await install(missing, "the tests"))) process.exit(1);
	if (!mayInstall()) return;
	const isMissing = (name) => spawnSync("dpkg", ["-s", name]).status !== 0;
	const more = forMoreTests.filter(isMissing);
	if (more.length) await install(more, "more tests");
}

/** The same for what the server's work needs; without it the server does the rest. */
export async function ensureServerPrograms() {
	const missing = [
		...(findProgram("ffmpeg") ? [] : ["ffmpeg"]),
		...(findProgram("pocketsphinx_batch") ? [] : speech),
	];
	// What is still missing then, the server tells.
	if (missing.length && mayInstall())
		await install(missing, "the server's work");
}

if (process.argv[1] === fileURLToPath(import.meta.url))
	await ensureTestPrograms();
