import { readableCanvas } from "../../../media/readableCanvas.ts";

const [width, height] = [12, 9];
const doublings = 4;
/** Below, photos show people: mirrored, they look like eyes behind the glass. */
const upperPart = 0.3;

/**
 * What sunglasses mirror: the room before them, which no photo shows. It is much like what
 * is behind them, lighter above, and without any detail.
 */
export function roomBefore(photo: ImageBitmap): OffscreenCanvas {
	const { canvas, context } = readableCanvas({ width, height }, "high");
	context.save();
	context.scale(-1, 1);
	const seen = [photo.width, photo.height * upperPart] as const;
	context.drawImage(photo, 0, 0, ...seen, -width, 0, width, height);
	context.restore();
	const shade = context.createLinearGradient(0, 0, 0, height);
	shade.addColorStop(0, "#ffffff55");
	shade.addColorStop(0.4, "#ffffff00");
	shade.addColorStop(0.4, "#00000000");
	shade.addColorStop(0.7, "#000000aa");
	context.fillStyle = shade;
	context.fillRect(0, 0, width, height);
	// Enlarged at once, its pixels would be seen.
	let room = canvas;
	for (let times = 1; times <= doublings; times++) {
		const size = { width: width * 2 ** times, height: height * 2 ** times };
		const larger = readableCanvas(size);
		larger.context.drawImage(room, 0, 0, size.width, size.height);
		room = larger.canvas;
	}
	return room;
}
