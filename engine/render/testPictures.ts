import type { Picture } from "../media/media.ts";

type Rgb = [red: number, green: number, blue: number];

/** A video picture in I420 whose quarters have these colours: top row, then bottom. */
export function quartersFrame(
	colors: [Rgb, Rgb, Rgb, Rgb],
	width = 64,
	height = 64,
): VideoFrame {
	const bytes = new Uint8Array((width * height * 3) / 2);
	const planes = [
		{ start: 0, width, height },
		{ start: width * height, width: width / 2, height: height / 2 },
		{ start: (width * height * 5) / 4, width: width / 2, height: height / 2 },
	];
	for (const [i, plane] of planes.entries())
		for (let y = 0; y < plane.height; y++)
			for (let x = 0; x < plane.width; x++) {
				const quarter =
					(y < plane.height / 2 ? 0 : 2) + (x < plane.width / 2 ? 0 : 1);
				bytes[plane.start + y * plane.width + x] = limitedYuv(
					colors[quarter] as Rgb,
				)[i] as number;
			}
	return new VideoFrame(bytes, {
		format: "I420",
		codedWidth: width,
		codedHeight: height,
		timestamp: 0,
		colorSpace: {
			matrix: "bt709",
			primaries: "bt709",
			transfer: "bt709",
			fullRange: false,
		},
	});
}

function limitedYuv([red, green, blue]: Rgb): Rgb {
	const luma = 0.2126 * red + 0.7152 * green + 0.0722 * blue;
	return [
		Math.round(16 + (luma * 219) / 255),
		Math.round(128 + (((blue - luma) / 1.8556) * 224) / 255),
		Math.round(128 + (((red - luma) / 1.5748) * 224) / 255),
	];
}

export function pictureOf(
	image: VideoFrame | ImageBitmap,
	turn: Partial<Pick<Picture, "rotation" | "flipped">> = {},
): Picture {
	const rotation = turn.rotation ?? 0;
	const [width, height] =
		"displayWidth" in image
			? [image.displayWidth, image.displayHeight]
			: [image.width, image.height];
	const sideways = rotation % 180 !== 0;
	return {
		image,
		rotation,
		flipped: turn.flipped ?? false,
		width: sideways ? height : width,
		height: sideways ? width : height,
		timeSec: 0,
		close: () => image.close(),
	};
}
