import { fitInside, type Size } from "../../render/placement.ts";

/** How large a model sees a picture in its square. */
export function drawnSize(picture: Size, side: number): Size {
	const { width, height } = fitInside(picture, { width: side, height: side });
	return { width: Math.round(width), height: Math.round(height) };
}
