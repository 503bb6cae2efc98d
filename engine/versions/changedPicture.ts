import { VideoSample } from "mediabunny";
import { pictureBitmap } from "../media/pictureBitmap.ts";
import { isHdr } from "../render/highDynamicRange.ts";
import type { Matrix } from "../render/matrix.ts";
import { isWide } from "../render/yuvColors.ts";
import { i420Of } from "./i420Of.ts";

/** Of what is drawn of HDR pictures and of those for new screens. */
const ordinaryColors = {
	primaries: "bt709",
	transfer: "bt709",
	matrix: "bt709",
	fullRange: false,
} as const;

/** Whether a picture has other colours once it was drawn. */
export const losesColors = (picture: Pick<VideoFrame, "colorSpace">) =>
	isHdr(picture) || isWide(picture.colorSpace);

/**
 * A film's picture after `change`, and seen through `view` (see `pictureBitmap`). It is
 * stored in the film's own way, so that no colour differs from the pictures around it.
 */
export async function changedPicture(
	sample: VideoSample,
	change: (picture: ImageBitmap) => Promise<ImageBitmap> | ImageBitmap,
	view?: Matrix,
): Promise<VideoSample> {
	const { timestamp, duration, displayWidth, displayHeight } = sample;
	const frame = sample.toVideoFrame();
	const upright = { rotation: 0, flipped: false } as const;
	const size = { width: displayWidth, height: displayHeight };
	const picture = pictureBitmap(
		{ image: frame, ...upright, ...size },
		undefined,
		view,
	);
	const { format } = frame;
	const colorSpace = losesColors(frame)
		? new VideoColorSpace(ordinaryColors)
		: frame.colorSpace;
	frame.close();
	const changed = await change(picture);
	const { width, height } = changed;
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d", {
		willReadFrequently: true,
	}) as OffscreenCanvasRenderingContext2D;
	context.drawImage(changed, 0, 0);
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
