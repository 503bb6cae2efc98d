/*
 * Stores a ten-second film as a local project file, then has the version maker redraw it once with
 * a shader that changes nothing and once with a style's shader. The ratio of the two is what the
 * style itself costs, as decoding and encoding are in both.
 */
import { startVersionMaker } from "../src/native/versionMaker.ts";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../src/platform/files/localFiles.ts";
import type { Bench } from "./bench.ts";
import { median } from "./median.ts";

// Drawing a film in a style, against encoding the same film anew as it is.

const rounds = 2;
const styles = ["pencil", "cartoon", "oil"];
const folder = "/packages/gui_editor_video/assets/ai_video_editing/glsl/";
const film =
	"-f lavfi -i testsrc2=s=1280x720:r=30:d=10,noise=alls=6:allf=t -c:v libx264 -preset veryfast -b:v 8M -g 60 -pix_fmt yuv420p in.mp4";
/** Leaves every picture as it is. */
const plain = "vec4 effect(vec2 uv) { return getVideoColor(uv); }";

export default async function (bench: Bench) {
	await bench.ffmpeg(film);
	await loadLocalFiles();
	const source = await (await fetch(bench.url("in.mp4"))).blob();
	await writeLocalFile("projects/bench/in.mp4", source);
	// Each run gets a maker of its own, so none profits from what an earlier one has ready. Ending
	// it is part of the measured time.
	const timed = async (shader: string) => {
		const maker = startVersionMaker();
		const began = performance.now();
		await maker.calls.restyle(
			"projects/bench/in.mp4",
			"projects/bench/out.mp4",
			shader,
			undefined,
			undefined,
			() => {},
		);
		maker.end();
		return performance.now() - began;
	};
	const ratios: number[] = [];
	for (const style of styles) {
		const shader = await (await fetch(`${folder}${style}.glsl`)).text();
		const drawn: number[] = [];
		for (let round = 0; round < rounds; round++) {
			const usual = await timed(plain);
			drawn.push((await timed(shader)) / usual);
		}
		bench.report(`film-style.${style}`, median(drawn), "×");
		ratios.push(...drawn);
	}
	// The median of the six single ratios, 3 styles with 2 rounds each, not of the three medians.
	bench.report("film-style", median(ratios), "×");
}
