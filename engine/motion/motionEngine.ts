/*
 * Turns a photo into a film in two calls: one draws it upright on white at the size needed, the
 * other moves a camera over it. For each picture, a view of the way is drawn into planes and sent
 * to an encoder; what comes out is gathered in memory, part by part. Only when all encoders are
 * flushed are the parts written to a staged file in the order of the film, and it is committed
 * last.
 */
import { type EncodedPicture, FrameEncoder } from "../export/frameEncoder.ts";
import { MovieFile } from "../export/movieFile.ts";
import { chooseVideoCodec } from "../export/videoCodec.ts";
import { readableCanvas } from "../media/readableCanvas.ts";
import { readUpright } from "../photo/file/readPhoto.ts";
import type { EngineFiles } from "../protocol/files.ts";
import type { Size } from "../render/placement.ts";
import { i420Size } from "../render/software/i420.ts";
import { i420Of } from "../versions/i420Of.ts";
import { type CameraWay, viewOf } from "./cameraWay.ts";
import type { Depths } from "./depths.ts";
import { filmRate, filmSizeOf, photoSizeOf, pictureCount } from "./film.ts";
import { MovingPlanes } from "./movingPlanes.ts";

/**
 * A film of 1280 by 720 gets 1280 * 720 * 30 * 0.18, about 5 million bits a second.
 */
const bitsPerPixel = 0.18;
/** Without a chip that encodes, so many programs do it side by side, a part of the film each. */
const programs = 2;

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
		const format = {
			width,
			height,
			fps: filmRate,
			frames: pictureCount,
			bitrate: Math.round(width * height * filmRate * bitsPerPixel),
		};
		// The pixels are copied out here, so the photo can be closed before the long work begins.
		const moving = new MovingPlanes(planesOf(photo), depths, format);
		photo.close();
		// One buffer serves all pictures: a VideoFrame copies its data when it is made, so the
		// next drawing can't change it.
		const planes = new Uint8Array(i420Size(width, height));
		const staged = await this.files.create(path);
		const encoders: FrameEncoder[] = [];
		let movie: MovieFile | undefined;
		try {
			const { config, hasHardware } = await chooseVideoCodec(format);
			const parts: EncodedPicture[][] = hasHardware
				? [[]]
				: Array.from({ length: programs }, () => []);
			for (const part of parts)
				encoders.push(
					new FrameEncoder(config, filmRate, (picture) => part.push(picture)),
				);
			// Has to be a whole number, or pictures would be numbered between two others: 150
			// pictures make two parts of 75.
			const length = pictureCount / parts.length;
			let drawn = 0;
			// The parts take turns, so that the encoders work side by side: pictures 0 and 75,
			// then 1 and 76.
			for (let at = 0; at < length; at++)
				for (const [part, encoder] of encoders.entries()) {
					const number = part * length + at;
					// Divided by one less than the count, so the last picture, 149, is exactly at
					// the end of the way.
					moving.draw(viewOf(way, number / (pictureCount - 1)), planes);
					// An encoder counts from 0 within its part, while the frame's time comes from
					// its number in the film.
					await encoder.send(frameOf(planes, format, number), at);
					// Tells of drawing only: it reaches 1 before the encoders are flushed and the
					// file is written.
					onProgress(++drawn / pictureCount);
				}
			// Pictures may still be on their way to their parts until this is done, so the parts
			// are not read earlier.
			for (const encoder of encoders) await encoder.flush();
			movie = await MovieFile.open(staged.place, format, false);
			// Laid end to end, the parts are in the film's order again, though they were encoded
			// in turns.
			for (const picture of parts.flat()) await movie.addPicture(picture);
			await movie.finish();
			await staged.commit();
		} catch (error) {
			await movie?.abandon();
			// A failure to discard is swallowed, so that the caller hears of the first error.
			await staged.discard().catch(() => {});
			throw error;
		} finally {
			for (const encoder of encoders) encoder.end();
		}
	}
}

/**
 * Times are in microseconds and rounded from the number itself, so errors don't add up: picture 75
 * is at 2500000.
 */
const frameOf = (planes: Uint8Array, { width, height }: Size, number: number) =>
	new VideoFrame(planes, {
		format: "I420",
		codedWidth: width,
		codedHeight: height,
		colorSpace,
		timestamp: Math.round((number * 1e6) / filmRate),
		duration: Math.round(1e6 / filmRate),
	});

/**
 * The planes are converted with this and the frames are labelled with it; if the two differed,
 * colours would shift.
 */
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
