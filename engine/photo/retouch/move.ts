import { liftSubject } from "../../mask/lift/liftSubject.ts";
import { openMask, readMask } from "../../mask/maskPicture.ts";
import { type Area, type Size, sizeWithin } from "../../render/placement.ts";
import { areaAround } from "./face/mesh/softLayer.ts";
import { addGrain, grainOf } from "./grain.ts";
import { type Patch, patch } from "./patch.ts";
import type { Point } from "./pull.ts";
import type { Retoucher } from "./retoucher.ts";
import { shadowOf } from "./shadowOf.ts";
import { sinkIn } from "./sinkIn.ts";

/** Where a thing of the photo goes. */
export interface Placement {
	/** How far it moves, in fractions of the photo's width and height. */
	x: number;
	y: number;
	scale: number;
	/** Clockwise, in degrees. */
	angle: number;
}

/** Takes a thing from its place and puts it down elsewhere, with its shadow. */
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
	const cover = await openMask(mask, openFile);
	const thing = await liftSubject(photo, cover);
	const placement = new DOMMatrix()
		.translate((middle.x + x) * photo.width, (middle.y + y) * photo.height)
		.rotate(angle)
		.scale(scale)
		.translate(-middle.x * photo.width, -middle.y * photo.height);
	// Between pixels all would be blurred, for nothing.
	if (scale === 1 && angle === 0) {
		placement.e = Math.round(placement.e);
		placement.f = Math.round(placement.f);
	}
	const part = areaOf(cover, photo, placement);
	const moved = new OffscreenCanvas(part.width, part.height);
	const layer = moved.getContext("2d") as OffscreenCanvasRenderingContext2D;
	layer.imageSmoothingQuality = "high";
	layer.translate(-part.left, -part.top);
	layer.transform(...sixOf(placement));
	layer.drawImage(thing, 0, 0);
	const grain = grainOf(thing);
	thing.close();
	if (!placement.isIdentity) addGrain(moved, grain);
	const behind = await patch(photo, hole, openFile, isWide);
	if (!placement.isIdentity) sinkIn(moved, behind, part.left, part.top);
	const canvas = new OffscreenCanvas(photo.width, photo.height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(behind, 0, 0);
	context.setTransform(...sixOf(placement));
	const shadow = shadowOf(photo, behind, cover);
	context.drawImage(shadow, 0, 0, photo.width, photo.height);
	context.resetTransform();
	behind.close();
	context.drawImage(moved, part.left, part.top);
	return canvas.transferToImageBitmap();
};

const sixOf = ({ a, b, c, d, e, f }: DOMMatrix) => [a, b, c, d, e, f] as const;

/** Where what a mask covers comes to lie in a photo. */
function areaOf(
	mask: OffscreenCanvas,
	photo: Size,
	placement: DOMMatrix,
): Area {
	const small = sizeWithin(mask, 256);
	const cell = Math.max(photo.width / small.width, photo.height / small.height);
	const places: Point[] = [];
	for (const [at, covered] of readMask(mask, small).alpha.entries())
		if (covered)
			places.push([
				((at % small.width) + 0.5) * (photo.width / small.width),
				(Math.floor(at / small.width) + 0.5) * (photo.height / small.height),
			]);
	const { left, top, width, height } = areaAround(places, cell, photo);
	const corners = [
		[left, top],
		[left + width, top],
		[left, top + height],
		[left + width, top + height],
	].map(([x, y]): Point => {
		const corner = placement.transformPoint({ x, y });
		return [corner.x, corner.y];
	});
	return areaAround(corners, 1, photo);
}
