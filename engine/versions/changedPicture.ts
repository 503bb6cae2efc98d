import { VideoSample } from "mediabunny";
import { i420Of } from "./i420Of.ts";

/**
 * A film's picture after `change`. It is stored in the film's own way, so that no colour
 * differs from the pictures around it.
 */
export async function changedPicture(
	sample: VideoSample,
	change: (picture: ImageBitmap, timeSec: number) => Promise<ImageBitmap>,
): Promise<VideoSample> {
	const { timestamp, duration } = sample;
	const frame = sample.toVideoFrame();
	const picture = await createImageBitmap(frame);
	const { format, colorSpace } = frame;
	frame.close();
	const { width, height } = picture;
	const changed = await change(picture, timestamp);
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d", {
		willReadFrequently: true,
	}) as OffscreenCanvasRenderingContext2D;
	context.drawImage(changed, 0, 0, width, height);
	changed.close();
	const isDrawn =
		!format || format.startsWith("RGB") || format.startsWith("BGR");
	if (isDrawn) return new VideoSample(canvas, { timestamp, duration });
	const { data } = context.getImageData(0, 0, width, height);
	return new VideoSample(i420Of(data, width, height, colorSpace), {
		format: "I420",
		codedWidth: width,
		codedHeight: height,
		colorSpace: colorSpace.toJSON(),
		timestamp,
		duration,
	});
}
