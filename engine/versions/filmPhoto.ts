import {
	CanvasSource,
	Mp4OutputFormat,
	Output,
	Quality,
	StreamTarget,
} from "mediabunny";
import { openWritable } from "../files/openWritable.ts";
import { evenSide } from "../protocol/evenSide.ts";
import type { EngineFiles } from "../protocol/files.ts";

/** Films are seldom larger. */
const mostPixels = 1920 * 1080;
const fps = 30;

/** Writes a film that shows nothing but a photo, which is used up. */
export async function filmPhoto(
	files: EngineFiles,
	photo: ImageBitmap,
	to: string,
	seconds: number,
): Promise<void> {
	const { width, height } = photo;
	const scale = Math.min(1, Math.sqrt(mostPixels / (width * height)));
	const canvas = new OffscreenCanvas(
		evenSide(width * scale),
		evenSide(height * scale),
	);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	context.drawImage(photo, 0, 0, canvas.width, canvas.height);
	photo.close();
	const staged = await files.create(to);
	const output = new Output({
		format: new Mp4OutputFormat({ fastStart: false }),
		target: new StreamTarget(await openWritable(staged.place), {
			chunked: true,
		}),
	});
	try {
		const source = new CanvasSource(canvas, {
			codec: "avc",
			quality: new Quality({ bitrate: 8_000_000 }),
		});
		output.addVideoTrack(source, { frameRate: fps });
		await output.start();
		for (let picture = 0; picture < Math.round(seconds * fps); picture++)
			await source.add(picture / fps, 1 / fps);
		await output.finalize();
		await staged.commit();
	} catch (error) {
		await output.cancel();
		await staged.discard().catch(() => {});
		throw error;
	}
}
