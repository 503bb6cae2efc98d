import { liftSubject } from "../../mask/liftSubject.ts";
import { openMask } from "../../mask/maskPicture.ts";
import { type Patch, patch } from "./patch.ts";
import type { Retoucher } from "./retoucher.ts";

/** Where a thing of the photo goes. */
export interface Placement {
	/** How far it moves, in fractions of the photo's width and height. */
	x: number;
	y: number;
	scale: number;
	/** Clockwise, in degrees. */
	angle: number;
}

/** Takes a thing from its place and puts it down elsewhere. */
export interface Move extends Placement {
	/** A file with what the thing covers. */
	mask: string;
	/** What was behind it. */
	hole: Patch;
	/** The middle of the thing, in fractions of the photo: there it is sized and turned. */
	middle: { x: number; y: number };
}

export const move: Retoucher<Move> = async (
	photo,
	{ mask, hole, middle, x, y, scale, angle },
	openFile,
	isWide,
) => {
	const { width, height } = photo;
	const thing = await liftSubject(photo, await openMask(mask, openFile));
	const behind = await patch(photo, hole, openFile, isWide);
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(behind, 0, 0);
	behind.close();
	context.imageSmoothingQuality = "high";
	context.translate((middle.x + x) * width, (middle.y + y) * height);
	context.rotate((angle * Math.PI) / 180);
	context.scale(scale, scale);
	context.drawImage(thing, -middle.x * width, -middle.y * height);
	thing.close();
	return canvas.transferToImageBitmap();
};
