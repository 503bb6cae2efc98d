/*
 * Makes the small films that explain tools for films. Each entry pairs `film`, which has FFmpeg
 * turn a still photo into a short clip, with `play`, a story told on a stage. The stories share a
 * frame: `begin` plays the clip and opens the tool, `tapKnob` sets it to work, and `end` waits for
 * the result and plays it again. The order matters, because each step films the screen as the one
 * before has left it.
 */
import { execFileSync } from "node:child_process";
import { join } from "node:path";
import { photos } from "../templates/photos.mjs";

/**
 * Half the stage's 25 pictures a second, as `Stage.play` shows each step for two of them.
 */
const fps = 12.5;
const seconds = 2;

/**
 * A film of a photo, with a camera that moves on from one place to another, each `[x, y,
 * closeness]`. `filter` changes its pictures.
 */
const film =
	(name, [from, to], filter = "null") =>
	({ packages, work }, kind = "film") => {
		const file = join(work, `${name}-${kind}.mp4`);
		// 12.5 × 2 = 25; it has to stay whole, since FFmpeg takes it as a number of frames.
		const count = fps * seconds;
		// An expression that FFmpeg works out for each picture `on`: from 0.3 to 0.7, picture 10
		// gets 0.3 + 0.4 × 10 / 25 = 0.46.
		const between = (at) => `${from[at]}+(${to[at]}-${from[at]})*on/${count}`;
		const [x, y, zoom] = [0, 1, 2].map(between);
		// `x` and `y` are shares of the room the zoom leaves: at 1.25, 1536 of 1920 pixels are
		// seen, and 0.5 starts at 192.
		const camera = `scale=1920:1440:force_original_aspect_ratio=increase,crop=1920:1440,zoompan=z='${zoom}':x='(iw-iw/zoom)*(${x})':y='(ih-ih/zoom)*(${y})':d=${count}:s=640x480:fps=${fps}`;
		execFileSync(
			"ffmpeg",
			[
				...["-y", "-v", "error", "-i", join(packages, photos[name].file)],
				...["-vf", `${camera},${kind === "film" ? filter : "null"}`],
				...["-frames:v", count, "-c:v", "libx264", "-crf", 16],
				...["-pix_fmt", "yuv420p", file],
			].map(String),
		);
		return file;
	};

/** Plays the film as it is, and leads to a tool. */
async function begin(stage, ...tools) {
	// Sets the aim that `change` needs later; `shoot` then takes the first picture for the frames
	// to show.
	await stage.lookAtAll();
	await stage.shoot();
	await stage.play(seconds);
	await stage.prepare("Edit", ...tools);
	await stage.change(0.3);
	await stage.rest(0.3);
}

/** Shows what has come of it. */
async function end(stage) {
	await stage.settle();
	await stage.letGo();
	await stage.change(0.6);
	await stage.rest(0.3);
	await stage.play(seconds);
	await stage.rest(0.4);
}

async function tapKnob(stage, name, tool) {
	// The stage hides all words, so the icon has to be there before the picture is taken.
	if (tool) await stage.sign(name, tool);
	await stage.shoot();
	await stage.showControls(stage.button(name));
	await stage.tap(stage.button(name), { closes: true });
}

/** The films that explain tools for films, by the names of their files. */
export const ofFilms = {
	inpaint: {
		film: film("beach", [
			[0.3, 0.5, 1.05],
			[0.7, 0.5, 1.2],
		]),
		async play(stage) {
			await begin(stage, "Eraser", "Touch");
			await stage.tap([0.5, 0.6]);
			await stage.settle();
			await stage.change(0.3);
			await stage.rest(0.4);
			await tapKnob(stage, "Erase", "Eraser");
			await end(stage);
		},
	},
	inpaintOverlays: {
		film: film(
			"summit",
			[
				[0.2, 0.4, 1.1],
				[0.8, 0.4, 1.1],
			],
			"drawtext=text='24.08.2026':fontcolor=#ffb030:fontsize=44:x=w-tw-24:y=h-th-24:shadowx=2:shadowy=2",
		),
		async play(stage) {
			await begin(stage, "Text Eraser");
			await tapKnob(stage, "Erase", "Text Eraser");
			await end(stage);
		},
	},
	backgroundErase: {
		film: film("dog", [
			[0.4, 0.5, 1.05],
			[0.6, 0.5, 1.2],
		]),
		async play(stage) {
			await begin(stage, "Cutout");
			const colors = stage.page.getByRole("toolbar", { name: "Background" });
			await stage.showControls(colors);
			await stage.tap(colors.getByRole("button").nth(4));
			await stage.settle();
			// The next knob brings its own strip, so this one has to go first.
			await stage.hideControls();
			await stage.change(0.3);
			await tapKnob(stage, "Apply");
			await end(stage);
		},
	},
	faceBlur: {
		film: film("woman", [
			[0.2, 0, 1.3],
			[0.55, 0, 1.4],
		]),
		async play(stage) {
			await begin(stage, "Blur Faces");
			await tapKnob(stage, "Apply");
			await end(stage);
		},
	},
	enhance: {
		film: film(
			"parrot",
			[
				[0.3, 0.4, 1.1],
				[0.5, 0.4, 1.3],
			],
			"scale=320:240,eq=brightness=-0.25:contrast=0.7,noise=alls=24:allf=t",
		),
		async play(stage) {
			await begin(stage, "Enhance");
			await tapKnob(stage, "Apply");
			await end(stage);
		},
	},
	colorize: {
		film: film(
			"balloon",
			[
				[0.5, 0.6, 1.3],
				[0.5, 0.3, 1.1],
			],
			"hue=s=0",
		),
		async play(stage, { source }) {
			await begin(stage, "Colorize");
			await tapKnob(stage, "Apply");
			// Models that do this belong to services: the film has its own colours back.
			await stage.replaceFilm(source("colours"));
			await end(stage);
		},
	},
};
