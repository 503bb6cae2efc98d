import type { ProjectState } from "../../../../project/projectDocument.ts";
import type { OverlayPlacement } from "../../../../project/timelineItem.ts";

type Canvas = Pick<ProjectState, "canvasWidth" | "canvasHeight">;
type BoxSize = Pick<OverlayPlacement, "sizeW" | "sizeH">;

const within = (side: number) => Math.min(Math.max(side, 0.05), 0.5);

/**
 * The size of a new overlay, as parts of the canvas: so wide, with the shape (width by
 * height) of what it shows, but at most half as high as the canvas.
 */
export function defaultOverlayBoxSize(
	width: number,
	aspect: number | undefined,
	{ canvasWidth, canvasHeight }: Canvas,
): BoxSize {
	if (!canvasWidth || !canvasHeight || !aspect || aspect < 0)
		return { sizeW: width, sizeH: width };
	const height = (width * canvasWidth) / aspect / canvasHeight;
	const scale = Math.min(1, 0.5 / height);
	return { sizeW: within(width * scale), sizeH: within(height * scale) };
}

/** Another shape for a box that covers as much as before, around the same middle. */
export function resizeKeepingArea(
	box: OverlayPlacement,
	aspect: number,
	{ canvasWidth, canvasHeight }: Canvas,
): OverlayPlacement {
	if (!canvasWidth || !canvasHeight || !(aspect > 0)) return box;
	const area = box.sizeW * box.sizeH;
	const width = Math.sqrt((area * aspect * canvasHeight) / canvasWidth);
	const height = area / width;
	const scale = Math.min(1, 0.5 / width, 0.5 / height);
	const sizeW = within(width * scale);
	const sizeH = within(height * scale);
	return {
		...box,
		sizeW,
		sizeH,
		posX: box.posX + (box.sizeW - sizeW) / 2,
		posY: box.posY + (box.sizeH - sizeH) / 2,
	};
}
