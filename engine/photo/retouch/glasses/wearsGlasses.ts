import { readableCanvas } from "../../../media/readableCanvas.ts";
import { eyeLids, openingOf } from "../face/mesh/eyeLids.ts";
import { skinOf } from "../face/mesh/faceColors.ts";
import { FaceFrame, type FaceMesh, outline } from "../face/mesh/faceFrame.ts";
import { areaAround } from "../face/mesh/softLayer.ts";
import { labAt } from "../labColors.ts";

/** A face is looked at this many pixels wide; all places below are told in them. */
const faceWidth = 100;
/** What is looked at, around the middle of both eyes. */
const [width, height] = [120, 80];
/** Half the thickness of rims, thin and thick ones. */
const rims = [2, 3, 4];

/** Where glasses cross bare skin: over the nose, below the eyes, and on the way to the ears. */
const nose = [{ x: 0, half: 3, top: -12, bottom: 12 }];
const belowEyes = [18, 21, 24, 27, 30]
	.flatMap((x) => [-x, x])
	.map((x) => ({ x, half: 1, top: 4, bottom: 26 }));
const temples = [-43, 43].map((x) => ({ x, half: 3, top: -14, bottom: 10 }));
type Strip = (typeof nose)[number];

/** Bare faces have a line at one of these places at most, and glasses at all. */
const leastClear = 0.095;
/** Skin is only so dark there behind sunglasses, in parts of the cheeks' light. */
const darkLens = 0.6;

/** Whether somebody wears glasses. */
export function wearsGlasses(photo: ImageBitmap, mesh: FaceMesh): boolean {
	const frame = new FaceFrame(mesh, photo);
	const lightAt = lightsAround(photo, frame);
	const [skin] = skinOf(frame, photo);
	const lines = (strips: readonly Strip[]) =>
		strips
			.map((strip) => clearestLine(lightAt, strip) / skin)
			.sort((a, b) => b - a);
	const over = lines(nose)[0] ?? 0;
	// Some places may lie behind hair.
	const below = lines(belowEyes)[6] ?? 0;
	const beside = lines(temples)[0] ?? 0;
	const dark = belowEyes.filter(({ x }) => lightAt(x, 9) < skin * darkLens);
	return (
		Math.cbrt(over * below * beside) > leastClear ||
		dark.length >= belowEyes.length * 0.8
	);
}

type LightAt = (x: number, y: number) => number;

/** How light a face is around its eyes, turned upright. */
function lightsAround(photo: ImageBitmap, frame: FaceFrame): LightAt {
	const { context } = readableCanvas({ width, height }, "high");
	const [x, y] = frame.at(...eyeLids.flatMap(openingOf));
	const [across, down] = [frame.way([1, 0, 0]), frame.way([0, 1, 0])];
	const turned = new DOMMatrix([
		...across.map((part) => part / faceWidth),
		...down.map((part) => part / faceWidth),
		...[x, y],
	]);
	context.setTransform(
		new DOMMatrix().translate(width / 2, height / 2).multiply(turned.inverse()),
	);
	const part = areaAround(frame.points(outline), frame.width * 0.3, photo);
	const place = [part.left, part.top, part.width, part.height] as const;
	context.drawImage(photo, ...place, ...place);
	const { data } = context.getImageData(0, 0, width, height);
	return (x, y) => labAt(data, (y + height / 2) * width + x + width / 2)[0];
}

/** How much a level line in a strip is darker, or lighter, than what is above and below it. */
function clearestLine(
	lightAt: LightAt,
	{ x, half, top, bottom }: Strip,
): number {
	const lights = Array.from({ length: bottom - top }, (_, row) => {
		let sum = 0;
		for (let column = -half; column <= half; column++)
			sum += lightAt(x + column, top + row);
		return sum / (2 * half + 1);
	});
	let clearest = 0;
	for (const rim of rims)
		for (let row = rim; row < lights.length - rim; row++) {
			const light = lights[row] as number;
			const above = (lights[row - rim] as number) - light;
			const under = (lights[row + rim] as number) - light;
			if (above * under > 0)
				clearest = Math.max(
					clearest,
					Math.min(Math.abs(above), Math.abs(under)),
				);
		}
	return clearest;
}
