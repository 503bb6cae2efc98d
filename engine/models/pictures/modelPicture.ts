import type { Tensor } from "onnxruntime-web/wasm";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { loadRuntime } from "../models.ts";

export type Picture = ImageBitmap | OffscreenCanvas;

/** A part of a picture, in its pixels, perhaps turned and mirrored. */
export interface Area {
	centre: { x: number; y: number };
	width: number;
	height: number;
	/** In radians, clockwise. */
	angle?: number;
	mirrored?: boolean;
}

/** The picture's pixel at a place of the area, which is given in fractions of it. */
export function inPicture(
	{ centre, width, height, angle = 0, mirrored }: Area,
	x: number,
	y: number,
): { x: number; y: number } {
	const across = (mirrored ? 0.5 - x : x - 0.5) * width;
	const down = (y - 0.5) * height;
	const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
	return {
		x: centre.x + across * cos - down * sin,
		y: centre.y + across * sin + down * cos,
	};
}

/** Shows a model parts of pictures as it wants them: small, with the colours apart. */
export class ModelEye {
	readonly #context: OffscreenCanvasRenderingContext2D;

	constructor(
		private readonly width: number,
		private readonly height: number,
		/** What black and white are for the model. */
		private readonly range: readonly [black: number, white: number],
	) {
		this.#context = readableCanvas({ width, height }, "low").context;
	}

	/** What lies outside the picture is black. */
	async look(picture: Picture, area: Area): Promise<Tensor> {
		const { width, height, range } = this;
		const { data } = drawArea(this.#context, picture, area);
		const pixels = width * height;
		const [black, white] = range;
		const step = (white - black) / 255;
		// One of its own: the model may still be looking at another picture.
		const planes = new Float32Array(pixels * 3);
		for (let pixel = 0; pixel < pixels; pixel++)
			for (let colour = 0; colour < 3; colour++)
				planes[colour * pixels + pixel] =
					black + (data[pixel * 4 + colour] as number) * step;
		const { Tensor } = await loadRuntime();
		return new Tensor("float32", planes, [1, 3, height, width]);
	}
}

/** Fills the whole canvas with a part of a picture. */
export function drawArea(
	context: OffscreenCanvasRenderingContext2D,
	picture: Picture,
	{ centre, width, height, angle = 0, mirrored }: Area,
): ImageData {
	const { canvas } = context;
	context.resetTransform();
	context.fillRect(0, 0, canvas.width, canvas.height);
	context.translate(canvas.width / 2, canvas.height / 2);
	context.scale(
		(canvas.width / width) * (mirrored ? -1 : 1),
		canvas.height / height,
	);
	context.rotate(-angle);
	context.translate(-centre.x, -centre.y);
	context.drawImage(picture, 0, 0);
	return context.getImageData(0, 0, canvas.width, canvas.height);
}
