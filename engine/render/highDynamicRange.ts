/** Whether a video's highlights are brighter than white is on a screen. */
export function isHdr(image: VideoFrame | ImageBitmap): boolean {
	const transfer: string | null =
		"colorSpace" in image ? image.colorSpace.transfer : null;
	return transfer === "hlg" || transfer === "pq";
}

/**
 * Draws HDR pictures with the colours of ordinary screens. WebGL by itself would cut off
 * everything brighter than white; a 2D canvas presses it together, as thumbnails and
 * players do.
 */
export class ToneMapper {
	private readonly canvas = new OffscreenCanvas(1, 1);
	private readonly context = this.canvas.getContext("2d", {
		alpha: false,
	}) as OffscreenCanvasRenderingContext2D;

	/** The result holds until the next call. */
	map(frame: VideoFrame): OffscreenCanvas {
		const { displayWidth: width, displayHeight: height } = frame;
		if (this.canvas.width !== width) this.canvas.width = width;
		if (this.canvas.height !== height) this.canvas.height = height;
		this.context.drawImage(frame, 0, 0, width, height);
		return this.canvas;
	}
}
