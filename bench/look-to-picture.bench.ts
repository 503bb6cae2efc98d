/*
 * Opens a project of two clips in the real engine and times how long its canvas takes to change,
 * first for plain seeks, then for filters, effects and transitions. The median seek is the unit
 * for the other three, so it has to be measured first. Each kind of look is tried within a trial
 * of its own, which is dropped before the next begins.
 */
import { effectContents } from "../src/editor/looks/effectContents.ts";
import { readAhead } from "../src/editor/looks/readAhead.ts";
import { createVideoProject } from "../src/editor/video/session/createVideoProject.ts";
import { EditorSession } from "../src/editor/video/session/editorSession.ts";
import { addEffectClip } from "../src/editor/video/timeline/edits/addEffect.ts";
import { addFilterClip } from "../src/editor/video/timeline/edits/addFilter.ts";
import { LookTrial } from "../src/editor/video/trials/lookTrial.ts";
import { previewTransition } from "../src/editor/video/trials/previewTransition.ts";
import { appFiles } from "../src/native/appFiles.ts";
import { loadLocalFiles } from "../src/platform/files/localFiles.ts";
import { setProcessingPixelBudget } from "../src/project/clips/videoInfo.ts";
import type { Bench } from "./bench.ts";
import { benchEngine } from "./engine.ts";
import { median } from "./median.ts";

// From the choice of a look that is on the device to its picture, against a plain seek:
// both measured where a person sees them, on the page's canvas.

const videoAssets = "packages/gui_editor_video/assets";
/** How often each kind of choice is made. */
const rounds = 12;

/** Milliseconds from the step until the canvas shows something else. */
async function untilSeen(
	canvas: HTMLCanvasElement,
	step: () => unknown,
): Promise<number> {
	// Shrinking the canvas to 8 by 8 leaves 256 values to compare per frame, so that looking costs
	// little of the time it measures.
	const size = 8;
	const context = new OffscreenCanvas(size, size).getContext("2d", {
		willReadFrequently: true,
	}) as OffscreenCanvasRenderingContext2D;
	const look = () => {
		context.drawImage(canvas, 0, 0, size, size);
		return context.getImageData(0, 0, size, size).data;
	};
	const before = look();
	const began = performance.now();
	// Not awaited: the time ends with the changed picture, whenever the step's own promise
	// settles.
	void step();
	for (;;) {
		await new Promise((resolve) => requestAnimationFrame(resolve));
		const now = look();
		// One colour value that differs by more than 6 of 255 is enough; smaller differences don't
		// count as a new picture.
		if (now.some((value, at) => Math.abs(value - (before[at] ?? 0)) > 6))
			return performance.now() - began;
		if (performance.now() - began > 10_000)
			throw new Error("The picture has not changed.");
	}
}

const wait = (milliseconds: number) =>
	new Promise((resolve) => setTimeout(resolve, milliseconds));

export default async function (bench: Bench) {
	await bench.ffmpeg(
		"-f lavfi -i testsrc2=d=20:s=1280x720:r=30,hue=H=t -c:v libx264 -preset veryfast -g 30 -bf 0 -b:v 4M -pix_fmt yuv420p film.mp4",
	);
	const film = new File(
		[await (await fetch(bench.url("film.mp4"))).blob()],
		"film.mp4",
	);
	await loadLocalFiles();
	setProcessingPixelBudget(2560 * 1440);
	const engine = await benchEngine(appFiles.open, appFiles.create);
	const canvas = engine.canvas.value as HTMLCanvasElement;
	// The same film twice, because a transition needs a cut between two clips.
	const session = await EditorSession.open(
		await createVideoProject([film, film], engine),
		engine,
	);
	await session.playback.seek(5);
	await wait(1000);

	const seeks: number[] = [];
	for (let round = 0; round < rounds; round++) {
		// Steps of the golden ratio spread the places over seconds 1 to 18, all in the first clip:
		// 1, then about 11.5, then about 5. Neighbours lie at least 6 seconds apart, and the
		// film's hue turns with time, so each seek shows a clearly different picture.
		const to = 1 + ((round * 0.618034) % 1) * 17;
		seeks.push(await untilSeen(canvas, () => session.playback.seek(to)));
		await wait(300);
	}
	const seek = median(seeks);
	bench.report("look-to-picture.seek", seek, "ms");

	/** Chooses one look after the other and tells how long each took to be seen. */
	const choices = async (
		paths: readonly string[],
		choose: (path: string) => unknown,
	) => {
		const times: number[] = [];
		for (const path of paths) {
			// Brings each choice back to the same resting frame. Without the pause and the wait, a
			// picture still on its way could be taken for the look's own.
			await session.playback.pause();
			await session.playback.seek(5);
			await wait(300);
			times.push(await untilSeen(canvas, () => choose(path)));
		}
		return median(times);
	};
	const report = (name: string, took: number) => {
		bench.report(`${name}.ours`, took, "ms");
		bench.report(name, took / seek, "×");
	};

	session.beginTrial();
	const filter = new LookTrial(session, {
		track: "filterClips",
		series: "filter",
		folder: "cache/filters/",
		add: addFilterClip,
	});
	const filters = await looksIn("packages/gui_editor/assets/filters");
	report(
		"look-to-picture",
		await choices(filters, (path) => filter.choose(path, path)),
	);
	await session.dropTrial();

	session.beginTrial();
	const effect = new LookTrial(session, {
		track: "effectClips",
		series: "effect",
		folder: "cache/effects/",
		add: addEffectClip,
		moves: true,
	});
	report(
		"effect-to-picture",
		await choices(await looksIn(`${videoAssets}/effects`), (path) =>
			effect.choose(path, path),
		),
	);
	await session.dropTrial();

	session.beginTrial();
	const [first] = session.project.value.videoClips;
	report(
		"transition-to-picture",
		await choices(
			await looksIn(`${videoAssets}/video_transitions`),
			async (shaderPath) => {
				// Loading the shader is inside the measured step, so its time counts as part of
				// the choice.
				await effectContents.load([shaderPath]);
				const transition = { shaderPath, durationSec: 0.75, uniforms: {} };
				await previewTransition(session, first?.clipId ?? "", transition);
			},
		),
	);
	await session.dropTrial();
	await session.close();
}

/** Some of a catalog's files, from all of its sections. */
async function looksIn(folder: string): Promise<string[]> {
	const path = `${folder}/config.json`;
	// As its panel does.
	await readAhead(path, new AbortController().signal);
	const config = await (await fetch(`/${path}`)).text();
	// Takes quoted names ending in .cube or .glsl wherever they stand, so the config's structure
	// doesn't matter here.
	const files = [...config.matchAll(/"([^"]+\.(?:cube|glsl))"/g)].map(
		([, file]) => file as string,
	);
	// Evenly spaced over the catalog: 50 files give a step of 4 and 13 hits, cut to the 12 from
	// index 0 to 44. A catalog with fewer than 12 files is taken whole.
	const step = Math.max(1, Math.floor(files.length / rounds));
	return files.filter((_, index) => index % step === 0).slice(0, rounds);
}
