import { expect, test } from "vitest";
import { type Retouch, retouch } from "./retouch.ts";

const [width, height] = [120, 60];
const canvas = new OffscreenCanvas(width, height);
const paper = canvas.getContext("2d", {
	willReadFrequently: true,
}) as OffscreenCanvasRenderingContext2D;

/** Fills the left part of a picture with one colour, the rest with another. */
function halves(left: string, right: string, middle = width / 2): void {
	paper.clearRect(0, 0, width, height);
	paper.fillStyle = left;
	paper.fillRect(0, 0, middle, height);
	paper.fillStyle = right;
	paper.fillRect(middle, 0, width, height);
}

/** The photo is red on the left, green on the right; the mask covers its left half. Other files are blue. */
async function retouched(
	change: Retouch,
	isWide = false,
): Promise<(x: number) => number[]> {
	halves("#fff", "#0000");
	const mask = new File([await canvas.convertToBlob()], "mask.png");
	halves("#00f", "#00f");
	const hole = new File([await canvas.convertToBlob()], "hole.png");
	halves("#f00", "#0f0");
	// As in hair: the pixels at the edge hold something of both.
	paper.fillStyle = "#808000";
	paper.fillRect(width / 2 - 1, 0, 2, height);
	const photo = await createImageBitmap(canvas);
	const openFile = async (path: string) => (path === mask.name ? mask : hole);
	const result = await retouch(photo, [change], openFile, isWide);
	paper.clearRect(0, 0, width, height);
	paper.drawImage(result, 0, 0);
	return (x) => [...paper.getImageData(x, height / 2, 1, 1).data];
}

test("leaves the subject on another background or none", async () => {
	const cut = { kind: "cut", mask: "mask.png" } as const;
	const alone = await retouched(cut);
	expect([alone(20), alone(100)]).toEqual([
		[255, 0, 0, 255],
		[0, 0, 0, 0],
	]);
	const onBlue = await retouched({ ...cut, behind: { color: "#00f" } });
	expect([onBlue(20), onBlue(100)]).toEqual([
		[255, 0, 0, 255],
		[0, 0, 255, 255],
	]);
	// The same blue in the numbers of new screens.
	const behind = { path: "hole.png" };
	const onPhoto = await retouched({ ...cut, behind }, true);
	expect([onPhoto(20), onPhoto(100)]).toEqual([
		[255, 0, 0, 255],
		[0, 0, 245, 255],
	]);
});

test("puts a thing elsewhere, smaller and turned, and something else where it was", async () => {
	const at = await retouched({
		kind: "move",
		mask: "mask.png",
		middle: { x: 0.25, y: 0.5 },
		hole: { path: "hole.png", left: 0, top: 0, width: 0.5, height: 1 },
		x: 0.5,
		y: 0,
		scale: 0.5,
		angle: 90,
	});
	const [blue, red, green] = [
		[0, 0, 255, 255],
		[255, 0, 0, 255],
		[0, 255, 0, 255],
	];
	expect([at(30), at(90), at(72), at(108)]).toEqual([blue, red, green, green]);
});

test("blurs what is behind the subject without its colours", async () => {
	const at = await retouched({
		kind: "bokeh",
		mask: "mask.png",
		shape: "circle",
		strength: 1,
	});
	expect(at(20)).toEqual([255, 0, 0, 255]);
	const [red = 255, green = 0] = at(width / 2 + 2);
	expect(red).toBeLessThan(60);
	expect(green).toBeGreaterThan(200);
});
