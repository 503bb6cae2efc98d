import type { TextTrack } from "../engine/protocol/stack.ts";
import type { Bench } from "./bench.ts";
import { benchEngine, openFilm } from "./engine.ts";
import { median } from "./median.ts";

/*
 * From a typed letter to its picture while ten animated texts are on the film, against a
 * plain seek of the same film.
 */

const rounds = 30;
/** Seeks that follow each other sooner are drawn with less detail; letters never are. */
const restMs = 250;
const assets = "/packages/gui_editor_video/assets/lottie_texts";
const font = "/packages/gui_editor/assets/text_overlay/fonts/Lexend.ttf";
const styles = [
	...["static", "rise", "pop", "banner", "quote"],
	...["handwriting", "neon", "caption", "bubble", "words"],
];

async function time(step: () => Promise<unknown>): Promise<number> {
	await new Promise((rested) => setTimeout(rested, restMs));
	const began = performance.now();
	await step();
	return performance.now() - began;
}

export default async function (bench: Bench) {
	await bench.ffmpeg(
		"-f lavfi -i testsrc2=d=10:s=1280x720:r=30 -c:v libx264 -preset veryfast -g 30 -bf 0 -b:v 4M -pix_fmt yuv420p text.mp4",
	);
	const film = await (await fetch(bench.url("text.mp4"))).blob();
	const engine = await benchEngine(async (path) => {
		if (path !== font) return new File([film], "film.mp4");
		return new File([await (await fetch(font)).blob()], "Lexend.ttf");
	});
	await openFilm(engine, "film.mp4", 10);
	const probe = new OffscreenCanvas(1, 1).getContext("2d", {
		willReadFrequently: true,
	});
	/** Until the picture is really there: the engine answers once it has ordered it. */
	const seek = async (at: number) => {
		await engine.compositorSeek(at);
		probe?.drawImage(engine.canvas.value as HTMLCanvasElement, 0, 0, 1, 1);
		probe?.getImageData(0, 0, 1, 1);
	};
	/** Next to each other: the time in between is what a text costs. */
	const moment = (round: number) => 3 + (round % 20) / 30;
	const plain: number[] = [];
	for (let round = 0; round < rounds; round++)
		plain.push(await time(() => seek(moment(round))));

	const animations = await Promise.all(
		styles.map(async (name) => (await fetch(`${assets}/${name}.json`)).text()),
	);
	const tracks = animations.map(
		(lottieJsonContent, index): TextTrack => ({
			type: "text",
			trackId: `text_${index}`,
			overlayId: `text_${index}`,
			startSec: 0,
			endSec: 10,
			rotation: 0,
			posX: (index % 2) / 2,
			posY: Math.floor(index / 2) / 5,
			sizeW: 0.5,
			sizeH: 0.2,
			customText: `Text ${index}`,
			fontFamily: "",
			fontPath: font,
			lottieJsonContent,
		}),
	);
	engine.compositorStackMutate({ op: "set_all", tracks });
	await seek(moment(0));

	const typed: number[] = [];
	for (let round = 0; round < rounds; round++)
		typed.push(
			await time(() => {
				engine.compositorStackMutate({
					op: "update_track",
					trackId: "text_0",
					patch: { customText: "Summer in Lisbon".slice(0, 1 + (round % 16)) },
				});
				return seek(moment(0));
			}),
		);
	bench.report("text-to-picture", median(typed), "ms");
	bench.report(
		"text-to-picture.againstSeek",
		median(typed) / median(plain),
		"×",
	);
}
