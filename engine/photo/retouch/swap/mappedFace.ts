import { readableCanvas } from "../../../media/readableCanvas.ts";
import type { Area, Size } from "../../../render/placement.ts";
import type { FaceFrame } from "../face/faceFrame.ts";
import { skinShape } from "../face/skinShape.ts";
import { type Lab, labAt } from "../labColors.ts";
import { bareSkin } from "./bareSkin.ts";
import { type FacePart, facePart } from "./faceParts.ts";
import { hairOver } from "./hairOver.ts";
import type { Tones } from "./skinTones.ts";
import { hangingStrandsIn, strandsIn } from "./strandsIn.ts";

/** A face and the part of its photo around it. */
export interface SeenFace {
	frame: FaceFrame;
	part: Area;
	picture: OffscreenCanvas;
	skin: Lab;
}

/** A face as the cells of a map show it; all shares go from 0 to 1. */
export interface MappedFace {
	tones: Tones;
	/** Skin beside eyes, brows, nostrils and lips … */
	skin: Float32Array;
	/** … and where nothing hides it. */
	bare: Float32Array;
	/** What hangs before the face, or grows at its edge. */
	hair: Float32Array;
	/** A beard with the mouth in it: one without the other looks cut out. */
	beard: Float32Array;
	part: (name: FacePart) => Float32Array;
}

/** Hair covers more than this of a chin with a beard. */
const leastBeard = 0.5;

/** `show` brings what lies in the cells of the face's own part to where the map shows it. */
export function mappedFace(
	{ frame, part: area, picture, skin: color }: SeenFace,
	size: Size,
	middle: "middle" | "wideMiddle",
	show: (values: Float32Array) => Float32Array = (values) => values,
): MappedFace {
	const part = (name: FacePart) => show(facePart(name, frame, area, size));
	const seen = tonesOf(picture, size);
	const tones = seen.map(show) as [
		...[Float32Array, Float32Array, Float32Array],
	];
	const skin = show(skinShape(frame, area, size));
	const strands = show(strandsIn(seen[0], size));
	// Old brows have to go, whatever hangs before them; new ones come without it.
	const features =
		middle === "wideMiddle"
			? part(middle)
			: without(part(middle), show(hangingStrandsIn(seen[0], frame, size)));
	const bare = bareSkin(tones, color, skin, size);
	const hair = hairOver(part("face"), features, without(bare, strands), size);
	const beard = part("beard");
	let [all, hairy] = [0, 0];
	for (const [at, share] of beard.entries()) {
		const counts = share * (skin[at] as number);
		all += counts;
		hairy += counts * (1 - (bare[at] as number));
	}
	return {
		tones,
		skin,
		bare,
		hair,
		beard: hairy > all * leastBeard ? beard : beard.fill(0),
		part,
	};
}

const without = (shares: Float32Array, others: Float32Array) =>
	shares.map((share, at) => share * (1 - (others[at] as number)));

function tonesOf(picture: OffscreenCanvas, { width, height }: Size): Tones {
	const { context } = readableCanvas({ width, height }, "high");
	context.drawImage(picture, 0, 0, width, height);
	const { data } = context.getImageData(0, 0, width, height);
	const count = width * height;
	const tones: Tones = [
		new Float32Array(count),
		new Float32Array(count),
		new Float32Array(count),
	];
	for (let cell = 0; cell < count; cell++)
		for (const [index, value] of labAt(data, cell).entries())
			(tones[index] as Float32Array)[cell] = value;
	return tones;
}
