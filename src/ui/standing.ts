import {
	isOnSide,
	type Standing,
	upright,
} from "../../engine/protocol/standing.ts";

/** What brings a picture back that stands so. */
export const wayBack = ({ turns, isMirrored }: Standing): Standing => ({
	turns: isMirrored ? turns : (4 - turns) % 4,
	isMirrored,
});

/** For the element that shows its content so: what lies in it has no need to know. */
export const standingData = ({ turns, isMirrored }: Standing) => ({
	"data-turns": turns,
	"data-mirrored": isMirrored,
});

function standingIn(element: Element): Standing {
	const data = element.closest<HTMLElement>("[data-turns]")?.dataset;
	if (!data) return upright;
	return { turns: Number(data.turns), isMirrored: data.mirrored === "true" };
}

interface Way {
	x: number;
	y: number;
}

/** A way on the screen, as a picture has it that stands there so. */
export function wayOn({ turns, isMirrored }: Standing, way: Way): Way {
	let { x, y } = way;
	for (let turn = 0; turn < turns; turn++) [x, y] = [y, -x];
	return { x: isMirrored ? -x : x, y };
}

/** A place on the screen, as parts of what is seen, on the picture that stands there so. */
export function placeOn(standing: Standing, { x, y }: Way): Way {
	const way = wayOn(standing, { x: x - 0.5, y: y - 0.5 });
	return { x: way.x + 0.5, y: way.y + 0.5 };
}

/**
 * An element as fingers find it on the screen now. Places and ways are parts of its own sides,
 * however it stands there.
 */
export function frameOnScreen(element: Element) {
	const standing = standingIn(element);
	const { left, top, width, height } = element.getBoundingClientRect();
	const lies = isOnSide(standing);
	return {
		standing,
		left,
		top,
		/** Of the element itself, in pixels of the screen. */
		width: lies ? height : width,
		height: lies ? width : height,
		wayOf: (x: number, y: number) =>
			wayOn(standing, { x: x / width, y: y / height }),
		placeOf: ({ clientX, clientY }: { clientX: number; clientY: number }) =>
			placeOn(standing, {
				x: (clientX - left) / width,
				y: (clientY - top) / height,
			}),
	};
}

interface Target {
	left: number;
	top: number;
	/** Of the picture before it was turned. */
	width: number;
	height: number;
}

/** Draws a picture as it stands, with the top left corner of what is then seen at a place. */
export function drawStanding(
	context: CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D,
	picture: CanvasImageSource,
	standing: Standing,
	{ left, top, width, height }: Target,
): void {
	const { turns, isMirrored } = standing;
	if (!turns && !isMirrored) {
		context.drawImage(picture, left, top, width, height);
		return;
	}
	const [across, down] = isOnSide(standing) ? [height, width] : [width, height];
	context.save();
	context.translate(left + across / 2, top + down / 2);
	context.rotate((turns * Math.PI) / 2);
	if (isMirrored) context.scale(-1, 1);
	context.drawImage(picture, -width / 2, -height / 2, width, height);
	context.restore();
}

/** A picture as it stands; the one that was given is closed. */
export function pictureStanding(
	picture: ImageBitmap,
	standing: Standing,
): ImageBitmap {
	const { width, height } = picture;
	if (!standing.turns && !standing.isMirrored) return picture;
	const canvas = isOnSide(standing)
		? new OffscreenCanvas(height, width)
		: new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	drawStanding(context, picture, standing, { left: 0, top: 0, width, height });
	picture.close();
	return canvas.transferToImageBitmap();
}
