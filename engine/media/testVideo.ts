import {
	AudioSample,
	AudioSampleSource,
	BufferTarget,
	CanvasSource,
	Mp4OutputFormat,
	Output,
	Quality,
	type Rotation,
} from "mediabunny";

// Videos for tests: every picture carries its number, every second begins with a beep.

export interface TestVideo {
	seconds: number;
	fps?: number;
	width?: number;
	height?: number;
	rotation?: Rotation;
	keyFrameEverySec?: number;
	sound?: boolean;
	/** Of every picture; needed when they are not evenly spaced. */
	times?: readonly number[];
	/** Added to every number, to tell two videos apart. */
	firstNumber?: number;
	/** Draws something else than the numbers. */
	draw?: (context: OffscreenCanvasRenderingContext2D, timeSec: number) => void;
	bitrate?: number;
}

const bits = 12;

export async function makeVideo(video: TestVideo): Promise<File> {
	const { seconds, fps = 30, width = 320, height = 180 } = video;
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const output = new Output({
		format: new Mp4OutputFormat(),
		target: new BufferTarget(),
	});
	const pictures = new CanvasSource(canvas, {
		codec: "avc",
		bitrate: new Quality({ bitrate: video.bitrate ?? 600_000 }),
		keyFrameInterval: video.keyFrameEverySec ?? 1,
	});
	output.addVideoTrack(pictures, { rotation: video.rotation ?? 0 });
	const sound = new AudioSampleSource({ codec: "opus", bitrate: 96_000 });
	if (video.sound !== false) output.addAudioTrack(sound);
	await output.start();

	const count = Math.round(seconds * fps);
	const times =
		video.times ?? Array.from({ length: count }, (_, index) => index / fps);
	for (const [index, time] of times.entries()) {
		if (video.draw) video.draw(context, time);
		else drawNumber(context, (video.firstNumber ?? 0) + index);
		await pictures.add(time, (times[index + 1] ?? seconds) - time);
	}
	if (video.sound !== false) await sound.add(beeps(seconds));
	await output.finalize();
	return new File([output.target.buffer as ArrayBuffer], "test.mp4");
}

function drawNumber(
	context: OffscreenCanvasRenderingContext2D,
	number: number,
): void {
	const { width, height } = context.canvas;
	for (let bit = 0; bit < bits; bit++) {
		context.fillStyle = (number >> bit) & 1 ? "#fff" : "#000";
		context.fillRect((bit * width) / bits, 0, width / bits + 1, height);
	}
}

/** The number of the test picture that fills the whole of `image`. */
export function numberIn(image: CanvasImageSource): number {
	const context = new OffscreenCanvas(bits, 1).getContext("2d", {
		willReadFrequently: true,
	}) as OffscreenCanvasRenderingContext2D;
	context.drawImage(image, 0, 0, bits, 1);
	const { data } = context.getImageData(0, 0, bits, 1);
	let number = 0;
	for (let bit = 0; bit < bits; bit++)
		if ((data[bit * 4] as number) > 127) number |= 1 << bit;
	return number;
}

function beeps(seconds: number): AudioSample {
	const sampleRate = 48000;
	const data = new Float32Array(seconds * sampleRate);
	for (let i = 0; i < data.length; i++)
		if (i % sampleRate < sampleRate * 0.05)
			data[i] = 0.5 * Math.sin((2 * Math.PI * 1000 * i) / sampleRate);
	return new AudioSample({
		data,
		format: "f32",
		numberOfChannels: 1,
		sampleRate,
		timestamp: 0,
	});
}
