import {
	Mp4OutputFormat,
	Output,
	Quality,
	StreamTarget,
	VideoSample,
	VideoSampleSource,
} from "mediabunny";
import { openWritable } from "../files/openWritable.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import { readUpright } from "../photo/file/readPhoto.ts";
import type { EngineFiles } from "../protocol/files.ts";
import { i420Size } from "../render/software/i420.ts";
import { i420Of } from "../versions/i420Of.ts";
import { type CameraWay, viewOf } from "./cameraWay.ts";
import type { Depths } from "./depths.ts";
import { filmRate, filmSizeOf, photoSizeOf, pictureCount } from "./film.ts";
import { MovingPlanes } from "./movingPlanes.ts";

const bitsPerPixel = 0.18;

/** Makes films of photos before which a camera moves. */
export class MotionEngine {
	constructor(private readonly files: EngineFiles) {}

	/** A photo, upright and as large as its film needs it. */
	async read(photo: Blob): Promise<ImageBitmap> {
		const picture = await readUpright(photo);
		const { width, height } = photoSizeOf(picture);
		const canvas = new OffscreenCanvas(width, height);
		const context = canvas.getContext(
			"2d",
		) as OffscreenCanvasRenderingContext2D;
		context.imageSmoothingQuality = "high";
		// What is see-through would be black in a film.
		context.fillStyle = "white";
		context.fillRect(0, 0, width, height);
		context.drawImage(picture, 0, 0, width, height);
		picture.close();
		return canvas.transferToImageBitmap();
	}

	/** Writes the film; the photo is the engine's from then on. */
	async film(
		photo: ImageBitmap,
		depths: Depths,
		way: CameraWay,
		path: string,
		onProgress: (share: number) => void,
	): Promise<void> {
		const { width, height } = filmSizeOf(photo);
		const moving = new MovingPlanes(planesOf(photo), depths, { width, height });
		photo.close();
		const pictures = new VideoSampleSource({
			codec: "avc",
			quality: new Quality({
				bitrate: Math.round(width * height * filmRate * bitsPerPixel),
			}),
		});
		const planes = new Uint8Array(i420Size(width, height));
		const staged = await this.files.create(path);
		let output: Output | undefined;
		try {
			output = new Output({
				format: new Mp4OutputFormat({ fastStart: "in-memory" }),
				target: new StreamTarget(await openWritable(staged.place)),
			});
			output.addVideoTrack(pictures, { frameRate: filmRate });
			await output.start();
			for (let at = 0; at < pictureCount; at++) {
				moving.draw(viewOf(way, at / (pictureCount - 1)), planes);
				const sample = new VideoSample(planes, {
					format: "I420",
					codedWidth: width,
					codedHeight: height,
					colorSpace,
					timestamp: at / filmRate,
					duration: 1 / filmRate,
				});
				await pictures.add(sample);
				sample.close();
				onProgress((at + 1) / pictureCount);
			}
			await output.finalize();
			await staged.commit();
		} catch (error) {
			await output?.cancel().catch(() => {});
			await staged.discard().catch(() => {});
			throw error;
		}
	}
}

const colorSpace = {
	primaries: "bt709",
	transfer: "bt709",
	matrix: "bt709",
	fullRange: false,
} as const;

function planesOf(photo: ImageBitmap) {
	const { width, height } = photo;
	const { context } = readableCanvas(photo);
	context.drawImage(photo, 0, 0);
	const { data } = context.getImageData(0, 0, width, height);
	return { width, height, data: i420Of(data, width, height, colorSpace) };
}
