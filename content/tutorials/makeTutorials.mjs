// Makes the films that explain tools, and those that show them on home: a finger uses
// the built app, and what it does there is filmed: `npm run build`, then `node content/tutorials/makeTutorials.mjs [film …]`.
// Needs FFmpeg, Debian's package tools and its network.
import { execFileSync, spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, rmSync, statSync } from "node:fs";
import { tmpdir } from "node:os";
import { basename, join } from "node:path";
import { chromium } from "playwright";
import { findChromium } from "../../scripts/chromium.mjs";
import { root } from "../../scripts/install.mjs";
import { unpackDebianPackages } from "../debianPackages.mjs";
import { debianPackages } from "../templates/photos.mjs";
import { films } from "./films.mjs";
import { ofFilms } from "./ofFilms.mjs";
import { picturesPerSecond, Stage } from "./stage.mjs";
import { writeFilm } from "./writeFilm.mjs";

const shipped = join(root, "content/shipped");
const tutorials = join(shipped, "packages/gui_editor/assets/tutorials/videos");
const filmTutorials = tutorials.replace("gui_editor", "gui_editor_video");
const home = join(shipped, "assets/home");
mkdirSync(filmTutorials, { recursive: true });
mkdirSync(tutorials, { recursive: true });
const wanted = process.argv.slice(2);

const packages = unpackDebianPackages(debianPackages);
const work = mkdtempSync(join(tmpdir(), "tutorials-"));
const port = 20_000 + (process.pid % 40_000);
const server = spawn("node", [join(root, "dist/server/main.js")], {
	env: {
		...process.env,
		PORT: String(port),
		DATA_FOLDER: join(work, "data"),
		// Tools are there whose work a service does; it is never asked.
		AI_URL: "http://localhost:9/",
	},
	stdio: ["ignore", "pipe", "inherit"],
});
await once(server.stdout, "data");
const browser = await chromium.launch({ executablePath: findChromium() });

async function openStage(photo) {
	const stage = await Stage.open(browser, `http://localhost:${port}/`);
	await stage.openPhoto(photo);
	return stage;
}

async function openFilmStage(film) {
	const stage = await Stage.open(browser, `http://localhost:${port}/`);
	await stage.openFilm(film);
	return stage;
}

async function make(name, { isAtHome, ...film }) {
	const source = (kind) => film.film({ packages, work }, kind);
	const stage = film.film
		? await openFilmStage(source())
		: await openStage(await film.photo({ openStage, packages, work }));
	try {
		if (isAtHome) stage.shape = 1 / 0.56486031;
		await film.play(stage, { source });
		const ofTools = film.film ? filmTutorials : tutorials;
		const folder = isAtHome ? join(home, "videos") : ofTools;
		const file = join(folder, `${basename(name)}.mp4`);
		await writeFilm(stage, browser, file);
		if (isAtHome) writePoster(file, join(home, `${name}.poster.jpg`));
		const seconds = stage.frames.length / picturesPerSecond;
		const size = Math.round(statSync(file).size / 1000);
		console.log(`${name}: ${seconds} s, ${size} KB`);
	} catch (error) {
		console.error(name, error);
		await stage.page.screenshot({
			path: join(tmpdir(), `${basename(name)}.png`),
		});
		process.exitCode = 1;
	}
	await stage.close();
}

/** The first picture of a film. */
function writePoster(film, poster) {
	const args = ["-y", "-v", "error", "-i", film, "-frames:v", "1"];
	execFileSync("ffmpeg", [...args, "-q:v", "4", poster]);
}

const all = {
	...films,
	...Object.fromEntries(
		Object.entries(ofFilms).map(([name, film]) => [`film/${name}`, film]),
	),
};
const waiting = Object.entries(all).filter(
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
