import { centreOf } from "../../mask/parts/areas.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Area } from "../../render/placement.ts";
import type { Picture } from "./modelPicture.ts";

/** What lies in an area from up close, with so much around it by its longer side; and where its middle is there. */
export function upClose(picture: Picture, area: Area, room: number) {
	const { width, height } = picture;
	const { x, y } = centreOf(area);
	const longer = Math.max(area.width * width, area.height * height);
	const reach = longer * (0.5 + room);
	const left = Math.max(0, Math.floor(x * width - reach));
	const top = Math.max(0, Math.floor(y * height - reach));
	const { canvas, context } = readableCanvas({
		width: Math.min(width, Math.ceil(x * width + reach)) - left,
		height: Math.min(height, Math.ceil(y * height + reach)) - top,
	});
	context.drawImage(picture, -left, -top);
	const middle = {
		x: (x * width - left) / canvas.width,
		y: (y * height - top) / canvas.height,
	};
	return { part: canvas, middle };
}
