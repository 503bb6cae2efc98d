import { boundsOf } from "../../mask/parts/boundsOf.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Area } from "../../render/placement.ts";
import { loadRuntime, type Models } from "../models.ts";
import { planesOf } from "../pictures/colorPlanes.ts";
import { drawArea, type Picture } from "../pictures/modelPicture.ts";

const modelSide = 320;
/** Room around what was found, by its longer side: there lies what was overlooked. */
const roomShare = 0.2;
/** From up close a mask is at most so many times finer. */
const mostDetail = 2;
/** So near to the end of a closer look, by its sides, it knows less than the one from afar. */
const edgeShare = 0.06;

/** What stands out in a picture, whatever it is. */
export async function findForeground(
	picture: Picture,
	models: Models,
): Promise<RoughMask> {
	const { width, height } = picture;
	const whole = { left: 0, top: 0, width, height };
	return look(picture, whole, false, models);
}

/**
 * Looks again at what was found, from up close, so that it sees legs that were too thin before.
 * It looks into a mirror, so that it has to make up its mind anew. Around that, all is as seen.
 */
export async function lookCloser(
	picture: Picture,
	seen: RoughMask,
	found: RoughMask,
	models: Models,
): Promise<RoughMask> {
	const part = around(found, picture);
	if (!part) return seen;
	const closer = await look(picture, part, true, models);
	const [across, down] = [
		picture.width / part.width,
		picture.height / part.height,
	];
	const size = {
		width: Math.round(modelSide * Math.min(mostDetail, across)),
		height: Math.round(modelSide * Math.min(mostDetail, down)),
	};
	const left = Math.round((part.left / picture.width) * size.width);
	const top = Math.round((part.top / picture.height) * size.height);
	const width = Math.min(size.width - left, Math.round(size.width / across));
	const height = Math.min(size.height - top, Math.round(size.height / down));
	const shares = stretch(seen.shares, seen, size);
	const near = stretch(closer.shares, closer, { width, height });
	for (let y = 0, from = 0; y < height; y++)
		for (let x = 0; x < width; x++, from++) {
			const inside = Math.min(
				left ? x / width : 1,
				top ? y / height : 1,
				left + width < size.width ? 1 - x / width : 1,
				top + height < size.height ? 1 - y / height : 1,
			);
			const at = (top + y) * size.width + left + x;
			const before = shares[at] as number;
			const now = near[from] as number;
			shares[at] = before + Math.min(1, inside / edgeShare) * (now - before);
		}
	return { ...size, shares };
}

async function look(
	picture: Picture,
	{ left, top, width, height }: Area,
	mirrored: boolean,
	models: Models,
): Promise<RoughMask> {
	const [model] = await models.open(["onnxSubject"]);
	const { Tensor } = await loadRuntime();
	const size = { width: modelSide, height: modelSide };
	const centre = { x: left + width / 2, y: top + height / 2 };
	const seen = drawArea(readableCanvas(size).context, picture, {
		centre,
		width,
		height,
		mirrored,
	});
	const [input, output] = [model.inputNames[0], model.outputNames[0]];
	const answers = await model.run({
		[input as string]: new Tensor("float32", planesOf(seen, modelSide), [
			...[1, 3, modelSide, modelSide],
		]),
	});
	const shares = answers[output as string]?.data as Float32Array;
	if (mirrored)
		for (let row = 0; row < shares.length; row += modelSide)
			shares.subarray(row, row + modelSide).reverse();
	return { ...size, shares };
}

/** The part of a picture that a mask covers, with some room. */
function around(mask: RoughMask, picture: Picture): Area | undefined {
	const bounds = boundsOf(mask);
	if (!bounds) return undefined;
	const across = picture.width / mask.width;
	const down = picture.height / mask.height;
	const margin =
		roomShare * Math.max(bounds.width * across, bounds.height * down);
	const side = (from: number, length: number, of: number) => {
		const begin = Math.max(0, from - margin);
		return [begin, Math.min(of, from + length + margin) - begin] as const;
	};
	const [left, width] = side(
		bounds.left * across,
		bounds.width * across,
		picture.width,
	);
	const [top, height] = side(
		bounds.top * down,
		bounds.height * down,
		picture.height,
	);
	return { left, top, width, height };
}
