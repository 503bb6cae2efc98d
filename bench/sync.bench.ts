/*
 * Plays an hour-long film near its beginning and near its end, and reports how far each beep is
 * from its nearest flash. A worklet beside the loudspeaker's input catches the beeps, and a look
 * at the canvas in each animation frame the flashes. Both note milliseconds on the page's clock in
 * two arrays, which are emptied before each playing. Listening has to begin before the engine is
 * made, as only later connections are noticed.
 */
import type { CompositorController } from "../src/native/compositorController.ts";
import type { Bench } from "./bench.ts";
import { benchEngine, openFilm } from "./engine.ts";

// How far sound and picture are apart: an hour in which every second begins with a
// flash and a beep. Measured where the browser hands them to the user.

const tap = `registerProcessor("tap", class extends AudioWorkletProcessor {
	quiet = 1;
	process([[samples]]) {
		const at = samples?.findIndex((sample) => Math.abs(sample) > 0.05) ?? -1;
		if (at >= 0 && this.quiet > 0.2) this.port.postMessage(currentTime + at / sampleRate);
		this.quiet = at >= 0 ? 0 : this.quiet + 128 / sampleRate;
		return true;
	}
})`;

/** Tells on the page's clock when each beep leaves the loudspeaker. */
function listenForBeeps(heard: (milliseconds: number) => void): void {
	// The unpatched method, called for the listener too, so that tapping doesn't pass through the
	// patch again.
	const connect = AudioNode.prototype.connect as (node: AudioNode) => AudioNode;
	AudioNode.prototype.connect = function (this: AudioNode, node: AudioNode) {
		const context = this.context as AudioContext;
		if (node === context.destination)
			void context.audioWorklet
				.addModule(
					URL.createObjectURL(new Blob([tap], { type: "text/javascript" })),
				)
				.then(() => {
					const listener = new AudioWorkletNode(context, "tap");
					listener.port.onmessage = ({ data }) => {
						// Ties the audio clock to the page's: if 12.48 s of sound was put out at
						// 5000 ms, a beep at 12.5 s is heard at 5020 ms.
						const { contextTime = 0, performanceTime = 0 } =
							context.getOutputTimestamp();
						heard(performanceTime + (data - contextTime) * 1000);
					};
					connect.call(this, listener);
				});
		return connect.call(this, node);
	} as typeof AudioNode.prototype.connect;
}

/** Tells when each flash has come onto the page. */
function watchForFlashes(
	canvas: HTMLCanvasElement,
	seen: (milliseconds: number) => void,
): void {
	const pixel = new OffscreenCanvas(1, 1).getContext("2d", {
		willReadFrequently: true,
	}) as OffscreenCanvasRenderingContext2D;
	// Only a change from dark to bright counts, so a canvas that is bright at the first look is no
	// flash.
	let wasBright = true;
	const look = (now: number) => {
		// Shrinks the whole picture to one pixel, whose red tells white from black.
		pixel.drawImage(canvas, 0, 0, 1, 1);
		const isBright = (pixel.getImageData(0, 0, 1, 1).data[0] as number) > 127;
		if (isBright && !wasBright) seen(now);
		wasBright = isBright;
		requestAnimationFrame(look);
	};
	requestAnimationFrame(look);
}

const wait = (milliseconds: number) =>
	new Promise((resolve) => setTimeout(resolve, milliseconds));

async function play(engine: CompositorController, fromSec: number) {
	await engine.compositorSeek(fromSec);
	await engine.compositorPlay();
	await wait(6000);
	await engine.compositorPause();
}

export default async function (bench: Bench) {
	await bench.ffmpeg([
		..."-f lavfi -i".split(" "),
		"color=black:s=320x180:r=10:d=3600,drawbox=enable='lt(mod(t,1),0.2)':color=white:t=fill",
		..."-f lavfi -i".split(" "),
		"aevalsrc=0.5*sin(2*PI*1000*t)*lt(mod(t\\,1)\\,0.05):d=3600:s=44100",
		..."-c:v libx264 -preset ultrafast -g 50 -pix_fmt yuv420p -c:a aac hour.mp4".split(
			" ",
		),
	]);
	const hour = await (await fetch(bench.url("hour.mp4"))).blob();

	const beeps: number[] = [];
	const flashes: number[] = [];
	listenForBeeps((time) => beeps.push(time));
	const engine = await benchEngine(async () => new File([hour], "hour.mp4"));
	await openFilm(engine, "hour", 3600);
	engine.compositorSetCanvasSize(320, 180);
	watchForFlashes(engine.canvas.value as HTMLCanvasElement, (time) =>
		flashes.push(time),
	);

	// Both begin half a second away from a flash, and the later one ends at 3598.5 s, still within
	// the film.
	for (const [name, fromSec] of Object.entries({ start: 0.5, end: 3592.5 })) {
		beeps.length = flashes.length = 0;
		await play(engine, fromSec);
		// Negative when the flash came first: a beep at 2000 with flashes at 1990 and 3000 gives
		// -10. Without any flash it stays 1000.
		const apart = beeps.map((beep) =>
			flashes.reduce(
				(least, flash) =>
					Math.abs(flash - beep) < Math.abs(least) ? flash - beep : least,
				1000,
			),
		);
		// The median keeps its sign, and without any beep it is 1000, so that silence doesn't look
		// like perfect sync.
		const middle = [...apart].sort((a, b) => a - b)[apart.length >> 1] ?? 1000;
		bench.report(`sync.${name}OfHour`, middle, "ms");
		bench.report(
			`sync.${name}OfHourWorst`,
			Math.max(...apart.map(Math.abs)),
			"ms",
		);
	}
}
