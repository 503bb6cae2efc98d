import type { Edl, EdlClip } from "../engine/protocol/edl.ts";
import type { StackTrack } from "../engine/protocol/stack.ts";
import { testBox, testClip, testTrack } from "../engine/render/testProject.ts";
import { parseCubeLut } from "../src/editor/looks/cubeLut.ts";
import type { CompositorController } from "../src/native/compositorController.ts";
import type { Bench } from "./bench.ts";
import { benchEngine } from "./engine.ts";
import { median } from "./median.ts";

// Saving a film, against ffmpeg doing the same work right before and after.

const rounds = 3;
const clipSec = 10;
const starts = [5, 22, 41];
/** Four clips with a second of transition between them make a minute. */
const longClipSec = 15.75;
const longStarts = [2, 12, 25, 40];
const minute = 60;
const content = "/packages/gui_editor_video/assets";
const filters = "/packages/gui_editor/assets/filters";
const fonts = "/packages/gui_editor/assets/text_overlay/fonts";

const settings = {
	outputPath: "film.mp4",
	width: 1280,
	height: 720,
	fps: 30,
	bitrate: 5_000_000,
	audioBitrate: 96_000,
	muted: false,
};

const encoding = [
	"-c:v libx264 -preset veryfast -b:v 5M -pix_fmt yuv420p",
	"-c:a aac -b:a 96k -movflags +faststart native.mp4",
].join(" ");
const inputs = (from: readonly number[], length: number) =>
	from.flatMap((sec) => `-ss ${sec} -t ${length} -i in.mp4`.split(" "));
const joined = "[0:v][0:a][1:v][1:a][2:v][2:a]concat=n=3:v=1:a=1[v][a]";

const nativeCut = [
	...inputs(starts, clipSec),
	"-filter_complex",
	joined,
	..."-map [v] -map [a]".split(" "),
	...encoding.split(" "),
];

/** The nearest thing to each of our looks that ffmpeg does in little time. */
const nativeFull = [
	...inputs(longStarts, longClipSec),
	..."-i sticker.png -i music.m4a -filter_complex".split(" "),
	[
		"[0:v][1:v]xfade=transition=fade:duration=1:offset=14.75[x1]",
		"[x1][2:v]xfade=transition=slideleft:duration=1:offset=29.5[x2]",
		"[x2][3:v]xfade=transition=wipeleft:duration=1:offset=44.25[c]",
		"[c]lut3d=film.cube:enable='lt(t,30)',lut3d=moonlight.cube:enable='gte(t,30)'[l]",
		"[l]eq=contrast=1.1:saturation=1.2[t]",
		"[t]rgbashift=rh=-8:bh=8:enable='between(t,20,25)'[e]",
		"[e][4:v]overlay=896:72[o]",
		"[o]drawtext=fontfile=Lexend.ttf:text=Summer days:fontsize=90:fontcolor=white:x=(w-tw)/2:y=500-60*min(t\\,1):alpha=min(t\\,1)[v]",
		"[0:a][1:a]acrossfade=d=1[a1]",
		"[a1][2:a]acrossfade=d=1[a2]",
		"[a2][3:a]acrossfade=d=1[ac]",
		"[ac][5:a]amix=inputs=2:duration=first:normalize=0[a]",
	].join(";"),
	..."-map [v] -map [a]".split(" "),
	...encoding.split(" "),
];

function cuts(
	from: readonly number[],
	length: number,
	transitionSec: number,
): EdlClip[] {
	return from.map((trimStartSec, i) =>
		testClip(`clip_${i}`, {
			path: "in.mp4",
			trimStartSec,
			trimEndSec: trimStartSec + length,
			offsetSec: i * (length - transitionSec),
		}),
	);
}

async function textOf(path: string): Promise<string> {
	return (await fetch(path)).text();
}

async function filter(
	name: string,
	startSec: number,
	endSec: number,
): Promise<StackTrack> {
	const lut = parseCubeLut(await textOf(`${filters}/${name}.cube`));
	if (!lut) throw new Error("The filter's table can't be read.");
	return {
		...testTrack(name, { startSec, endSec }),
		type: "filter",
		lutSize: lut.size,
		lutData: lut.data,
	};
}

async function fullTracks(): Promise<StackTrack[]> {
	const whole = { endSec: minute };
	return [
		await filter("film", 0, 30),
		await filter("moonlight", 30, minute),
		{
			...testTrack("tune", whole),
			type: "tune",
			paramsJson: JSON.stringify({ contrast: 10, saturation: 20 }),
		},
		{
			...testTrack("effect", { startSec: 20, endSec: 25 }),
			type: "dynamic",
			shaderSource: await textOf(`${content}/effects/glsl/colorSplit.glsl`),
		},
		{
			...testTrack("music", whole),
			type: "audio",
			audioFilePath: "music.m4a",
			contentOffsetSec: 0,
			trimStartSec: 0,
			audioVolume: 100,
			audioFadeInSec: 0,
			audioFadeOutSec: 0,
		},
		{
			...testTrack("text", whole),
			...testBox,
			type: "text",
			overlayId: "text",
			lottieJsonContent: await textOf(`${content}/lottie_texts/rise.json`),
			customText: "Summer days",
			fontFamily: "Lexend",
			fontPath: "Lexend.ttf",
			posX: 0.2,
			posY: 0.6,
			sizeW: 0.6,
			sizeH: 0.3,
		},
		{
			...testTrack("sticker", whole),
			...testBox,
			type: "sticker",
			overlayId: "sticker",
			resolvedStickerPath: "",
			mediaOverlayPath: "sticker.png",
			posX: 0.7,
			posY: 0.1,
			sizeW: 0.2,
			sizeH: 0.2,
		},
	];
}

async function compare(
	bench: Bench,
	name: string,
	engine: CompositorController,
	nativeArguments: string[],
): Promise<void> {
	// Whoever saves a film has had the app open for a while.
	await engine.startCompositorExport(settings);
	const ours: number[] = [];
	const native: number[] = [];
	for (let round = 0; round < rounds; round++) {
		native.push(await bench.ffmpeg(nativeArguments));
		const began = performance.now();
		await engine.startCompositorExport(settings);
		ours.push(performance.now() - began);
	}
	bench.report(`${name}.ours`, median(ours), "ms");
	bench.report(`${name}.ffmpeg`, median(native), "ms");
	// Both of a round had the same machine, whatever else it did.
	const ratios = ours.map((ms, round) => ms / (native[round] as number));
	bench.report(name, median(ratios), "×");
}

async function makeMedia(bench: Bench): Promise<void> {
	await bench.ffmpeg(
		"-f lavfi -i testsrc2=s=1280x720:r=30:d=60,noise=alls=6:allf=t -f lavfi -i sine=440:d=60:r=48000 -c:v libx264 -preset veryfast -b:v 8M -g 60 -pix_fmt yuv420p -c:a aac -b:a 128k in.mp4",
	);
	await bench.ffmpeg("-f lavfi -i sine=220:d=60 -c:a aac music.m4a");
	await bench.ffmpeg(
		"-f lavfi -i testsrc=s=256x144:d=1 -frames:v 1 sticker.png",
	);
	const packaged = {
		"film.cube": filters,
		"moonlight.cube": filters,
		"Lexend.ttf": fonts,
	};
	for (const [name, folder] of Object.entries(packaged))
		await bench.save(name, await (await fetch(`${folder}/${name}`)).blob());
}

export default async function (bench: Bench) {
	await makeMedia(bench);
	const fetched = new Map<string, Promise<File>>();
	const open = (path: string) => {
		const known = fetched.get(path);
		if (known) return known;
		const file = fetch(bench.url(path))
			.then((answer) => answer.blob())
			.then((blob) => new File([blob], path));
		fetched.set(path, file);
		return file;
	};
	const folder = await navigator.storage.getDirectory();
	const engine = await benchEngine(open, async (path) => {
		await folder.getFileHandle(path, { create: true });
		return {
			place: path,
			commit: async () => {},
			discard: () => folder.removeEntry(path),
		};
	});
	engine.compositorSetPreviewSize(0, 0);

	await engine.compositorOpenEdl({
		clips: cuts(starts, clipSec, 0),
		transitions: [],
	});
	engine.compositorSetCanvasSize(1280, 720);
	await compare(bench, "export-cut", engine, nativeCut);

	const transitions: Edl["transitions"] = await Promise.all(
		["crossfade", "push", "wipe"].map(async (name, index) => ({
			shaderSource: await textOf(
				`${content}/video_transitions/glsl/${name}.glsl`,
			),
			durationSec: 1,
			fromClipIndex: index,
			toClipIndex: index + 1,
			uniforms: {},
		})),
	);
	const clips = cuts(longStarts, longClipSec, 1);
	await engine.compositorOpenEdl({ clips, transitions });
	engine.compositorStackMutate({ op: "set_all", tracks: await fullTracks() });
	await compare(bench, "export-full", engine, nativeFull);
	const film = await (await folder.getFileHandle("film.mp4")).getFile();
	await bench.save("film.mp4", film);
}
