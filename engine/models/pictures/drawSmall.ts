import type { Picture } from "../../media/media.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";

/*
 * New memory takes browsers longer than all the work that is done here, so everything large
 * is used again.
 */
const free: OffscreenCanvas[] = [];
let planes = new Uint8Array();
let result: ImageData | undefined;

/** Nobody looks at the picture any more. */
export function giveBack(canvas: OffscreenCanvas): void {
	free.push(canvas);
}

function takeCanvas(width: number, height: number) {
	const at = free.findIndex(
		(canvas) => canvas.width === width && canvas.height === height,
	);
	const [canvas] = at < 0 ? [] : free.splice(at, 1);
	const context = canvas?.getContext("2d", { willReadFrequently: true });
	return context ?? readableCanvas({ width, height }, "low").context;
}

/** A film's picture, upright and small enough for models. */
export async function drawSmall(
	picture: Picture,
	longestSide: number,
): Promise<OffscreenCanvas> {
	const { image, rotation, flipped, width, height } = picture;
	const scale = Math.min(1, longestSide / Math.max(width, height));
	const context = takeCanvas(
		Math.round(width * scale),
		Math.round(height * scale),
	);
	const { canvas } = context;
	if (image instanceof VideoFrame && image.format === "I420") {
		context.putImageData(await smallPixels(image, picture, canvas), 0, 0);
		return canvas;
	}
	context.resetTransform();
	context.translate(canvas.width / 2, canvas.height / 2);
	if (flipped) context.scale(-1, 1);
	context.rotate((rotation * Math.PI) / 180);
	const [w, h] =
		rotation % 180
			? [canvas.height, canvas.width]
			: [canvas.width, canvas.height];
	context.drawImage(image, -w / 2, -h / 2, w, h);
	return canvas;
}

/**
 * Decoders without a chip give brightness and colours apart. Browsers take ten times as long
 * as this to make a picture of them; the shades are near enough for models.
 */
async function smallPixels(
	frame: VideoFrame,
	{ rotation, flipped }: Pick<Picture, "rotation" | "flipped">,
	{ width, height }: { width: number; height: number },
): Promise<ImageData> {
	const length = frame.allocationSize();
	if (planes.length !== length) planes = new Uint8Array(length);
	const [luma, blue, red] = (await frame.copyTo(planes)) as [
		...[PlaneLayout, PlaneLayout, PlaneLayout],
	];
	const { width: w = 0, height: h = 0 } = frame.visibleRect ?? {};
	const isSideways = rotation % 180 !== 0;
	/** Which column or row of the frame lies at each place of one side of the result. */
	const places = (length: number, isWidth: boolean, isBackwards: boolean) => {
		const size = isWidth ? w : h;
		return Array.from({ length }, (_, at) => {
			const share = (at + 0.5) / length;
			const place = Math.floor((isBackwards ? 1 - share : share) * size);
			return Math.min(place, size - 2);
		});
	};
	const isTurned = rotation === 180 || rotation === 270;
	const across = places(
		width,
		!isSideways,
		(isSideways !== isTurned) !== flipped,
	);
	const down = places(height, isSideways, isTurned);
	/** Steps along a plane that lead to a column or a row. */
	const steps = (
		all: readonly number[],
		isColumn: boolean,
		{ stride }: PlaneLayout,
		half: 0 | 1,
	) => Int32Array.from(all, (at) => (at >> half) * (isColumn ? 1 : stride));
	const lumaX = steps(across, !isSideways, luma, 0);
	const lumaY = steps(down, isSideways, luma, 0);
	const colourX = steps(across, !isSideways, blue, 1);
	const colourY = steps(down, isSideways, blue, 1);

	if (result?.width !== width || result.height !== height)
		result = new ImageData(width, height);
	const { data } = result;
	const next = luma.stride;
	for (let y = 0, to = 0; y < height; y++) {
		const row = luma.offset + (lumaY[y] as number);
		const colours = colourY[y] as number;
		for (let x = 0; x < width; x++) {
			const at = row + (lumaX[x] as number);
			const sum =
				(planes[at] as number) +
				(planes[at + 1] as number) +
				(planes[at + next] as number) +
				(planes[at + next + 1] as number);
			const light = (sum - 64) * 0.291;
			const colour = colours + (colourX[x] as number);
			const toBlue = (planes[blue.offset + colour] as number) - 128;
			const toRed = (planes[red.offset + colour] as number) - 128;
			data[to++] = light + 1.793 * toRed;
			data[to++] = light - 0.213 * toBlue - 0.533 * toRed;
			data[to++] = light + 2.112 * toBlue;
			data[to++] = 255;
		}
	}
	return result;
}
