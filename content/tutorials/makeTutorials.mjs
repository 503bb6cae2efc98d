// Makes the films that explain the photo tools, and those that show them on home: a finger uses
// the built app, and what it does there is filmed: `npm run build`, then `node content/tutorials/makeTutorials.mjs [film …]`.
// Needs FFmpeg, Debian's package tools and its network.
import { execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, rmSync, statSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { chromium } from "playwright";
import { findChromium } from "../../scripts/chromium.mjs";
import { root } from "../../scripts/install.mjs";
import { unpackDebianPackages } from "../debianPackages.mjs";
import { debianPackages } from "../templates/photos.mjs";
import { films } from "./films.mjs";
import { picturesPerSecond, Stage } from "./stage.mjs";
import { writeFilm } from "./writeFilm.mjs";

const shipped = join(root, "content/shipped");
const tutorials = join(shipped, "packages/gui_editor/assets/tutorials/videos");
const home = join(shipped, "assets/home");
mkdirSync(tutorials, { recursive: true });
const wanted = process.argv.slice(2);

const packages = unpackDebianPackages(debianPackages);
const work = mkdtempSync(join(tmpdir(), "tutorials-"));
const port = 20_000 + (process.pid % 40_000);
const server = spawn("node", [join(root, "dist/server/main.js")], {
	env: { ...process.env, PORT: String(port), DATA_FOLDER: join(work, "data") },
	stdio: ["ignore", "pipe", "inherit"],
});
await once(server.stdout, "data");
const browser = await chromium.launch({ executablePath: findChromium() });

async function openStage(photo) {
	const stage = await Stage.open(browser, `http://localhost:${port}/`);
	await stage.openPhoto(photo);
	return stage;
}

async function make(name, film) {
	const photo = await film.photo({ openStage, packages, work });
	const stage = await openStage(photo);
	try {
		if (film.isAtHome) stage.shape = 1 / 0.56486031;
		await film.play(stage);
		const folder = film.isAtHome ? join(home, "videos") : tutorials;
		const file = join(folder, `${name}.mp4`);
		await writeFilm(stage, browser, file);
		if (film.isAtHome) writePoster(file, join(home, `${name}.poster.jpg`));
		const seconds = stage.frames.length / picturesPerSecond;
		const size = Math.round(statSync(file).size / 1000);
		console.log(`${name}: ${seconds} s, ${size} KB`);
	} catch (error) {
		console.error(name, error);
		await stage.page.screenshot({ path: join(tmpdir(), `${name}.png`) });
		process.exitCode = 1;
	}
	await stage.close();
}

/** The first picture of a film. */
function writePoster(film, poster) {
	const args = ["-y", "-v", "error", "-i", film, "-frames:v", "1"];
	execFileSync("ffmpeg", [...args, "-q:v", "4", poster]);
}

const waiting = Object.entries(films).filter(
	([name]) => !wanted.length || wanted.includes(name),
);
/** The app mostly waits for the finger, so two films are made side by side. */
async function makeAll() {
	for (let next = waiting.shift(); next; next = waiting.shift())
		await make(...next);
}
await Promise.all([makeAll(), makeAll()]);

await browser.close();
server.kill();
await once(server, "exit");
rmSync(packages, { recursive: true });
rmSync(work, { recursive: true });
