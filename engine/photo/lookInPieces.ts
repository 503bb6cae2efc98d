import { cutPicture } from "../media/cutPicture.ts";
import type { Pass } from "../render/framePlan.ts";
import { GraphicsLostError } from "../render/graphicsLostError.ts";
import type { Size } from "../render/placement.ts";
import { drawNow, paperOf, pictureOn } from "./paper.ts";
import type { PhotoCanvas } from "./photoCanvas.ts";

/** What comes out of one piece, in pixels; its surroundings are drawn with it. */
const pieceSide = 2048;

/**
 * Changes the look of a photo that is too large for the graphics side, piece by piece. It
 * comes out as if it had been drawn at once; only effects that bring far parts of a photo
 * together see those a little softer.
 */
export async function lookInPieces(
	canvas: PhotoCanvas,
	photo: ImageBitmap,
	look: Pass,
	signal?: AbortSignal,
	side = pieceSide,
): Promise<ImageBitmap> {
	const { width, height } = photo;
	if (canvas.looksAround(look)) {
		const overview = await createImageBitmap(photo, {
			...smallSize(photo, 2 * side),
			resizeQuality: "medium",
		});
		canvas.takeOverview(overview);
		overview.close();
	}
	const paper = paperOf(width, height);
	const around = surroundings(look, photo, side);
	for (let top = 0; top < height; top += side)
		for (let left = 0; left < width; left += side) {
			const from = {
				left: Math.max(0, left - around),
				top: Math.max(0, top - around),
			};
			if (signal?.aborted) {
				// Whoever stops this needs the room now.
				paper.canvas.width = paper.canvas.height = 1;
				throw signal.reason;
			}
			const piece = await cutPicture(photo, {
				...from,
				width: Math.min(width, left + side + around) - from.left,
				height: Math.min(height, top + side + around) - from.top,
			});
			canvas.take(piece);
			const bottom = height - from.top - piece.height;
			piece.close();
			canvas.draw(
				{ looks: [look] },
				{ whole: { width, height }, left: from.left, bottom },
			);
			const size = [
				Math.min(side, width - left),
				Math.min(side, height - top),
			] as const;
			paper.drawImage(
				canvas.canvas,
				left - from.left,
				top - from.top,
				...size,
				left,
				top,
				...size,
			);
			drawNow(paper);
			if (canvas.isLost) throw new GraphicsLostError();
		}
	return pictureOn(paper);
}

function smallSize({ width, height }: Size, longest: number) {
	const scale = Math.min(1, longest / Math.max(width, height));
	return {
		resizeWidth: Math.max(1, Math.round(width * scale)),
		resizeHeight: Math.max(1, Math.round(height * scale)),
	};
}

/** How far a look sees around each pixel. */
function surroundings(look: Pass, { height }: Size, side: number): number {
	if (look.kind === "lut") return 0;
	// Effects see what is further away in the overview.
	if (look.kind === "kernel") return side / 8;
	const { blur, sharpness } = look.values;
	const reach = (3 * blur * height) / 40 + (sharpness ? height / 720 + 1 : 0);
	// Soft pictures are made of small copies, whose pixels lie at the same places so.
	return Math.ceil(reach / 128) * 128;
}
