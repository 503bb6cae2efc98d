import type { Picture } from "../media/media.ts";
import type { FaceBlurNow } from "../protocol/faceBlur.ts";
import { fillingPicture } from "../render/fillingPicture.ts";
import type { ClipLayer, FramePlan } from "../render/framePlan.ts";
import { hideFaces } from "../render/software/hideFaces.ts";
import { i420Size } from "../render/software/i420.ts";
import { hasOutputColors } from "../render/yuvColors.ts";

/**
 * The decoded picture itself, when the plan would draw it onto the whole canvas just as
 * it is, but for blurred faces. Drawing it would take longer and gain nothing.
 */
export function untouchedPicture(
	plan: FramePlan,
	pictures: ReadonlyMap<string, Picture>,
	output: { width: number; height: number },
): VideoFrame | undefined {
	const { passes, overlays, clips } = plan;
	if (passes.length || overlays.length) return undefined;
	if (clips.some(isSteadied)) return undefined;
	const picture = fillingPicture(plan, pictures, output);
	return picture && hasOutputColors(picture) ? picture : undefined;
}

const isSteadied = ({ content }: ClipLayer) =>
	content.kind === "picture" && content.steady !== undefined;

/** New memory takes longer than what is done in it. */
let planes = new Uint8Array();

/** A copy in which faces are blurred; nothing where its kind of picture takes longer. */
export async function withBlurredFaces(
	picture: VideoFrame,
	blur: FaceBlurNow,
	timing: { timestamp: number; duration: number },
): Promise<VideoFrame | undefined> {
	const { format, displayWidth: width, displayHeight: height } = picture;
	if (format !== "I420") return undefined;
	const length = i420Size(width, height);
	if (planes.length !== length) planes = new Uint8Array(length);
	await picture.copyTo(planes);
	hideFaces(planes, width, height, blur);
	return new VideoFrame(planes, {
		format,
		codedWidth: width,
		codedHeight: height,
		...timing,
		colorSpace: picture.colorSpace,
	});
}
