/*
 * Paints a flat picture of skin with bands for teeth, gap and lip, lays a made-up face mesh over
 * it and runs the whole retouch at full value. One pixel from each band then shows how far its
 * colour has moved.
 */
import { expect, test } from "vitest";
import { readableCanvas } from "../../../media/readableCanvas.ts";
import { retouch } from "../retouch.ts";
import type { FaceMesh } from "./mesh/faceFrame.ts";

const size = { width: 400, height: 400 };
const colors = {
	skin: [120, 84, 62],
	teeth: [150, 128, 96],
	// As in the shade: hardly redder than teeth.
	lip: [78, 56, 46],
	gap: [30, 18, 14],
} as const;
/**
 * Each row lies inside the band painted for its colour below: 180 to 208, 208 to 216 and 216 to
 * 256.
 */
const rows = { teeth: 200, gap: 212, lip: 222 };

/** All of a face's points lie on its skin, but for those around the open mouth. */
function meshOf(mouth: readonly number[]): FaceMesh {
	const mesh = Array.from({ length: 478 }, () => ({ x: 0.5, y: 0.3, z: 0 }));
	const put = (index: number, x: number, y: number) => {
		mesh[index] = { x: x / size.width, y: y / size.height, z: 0 };
	};
	put(234, 50, 200);
	put(454, 350, 200);
	put(10, 200, 20);
	put(152, 200, 360);
	// These six points lie at heights 90 and 130, above the teeth band, where there is only skin.
	for (const [at, index] of [50, 101, 205, 425, 330, 280].entries())
		put(index, 150 + 20 * at, at % 2 ? 90 : 130);
	for (const [at, index] of mouth.entries()) {
		// Starts at the left corner, (140, 210), and passes the top at (200, 188). The opening
		// reaches down to 232, so it takes in some of the lip, which only its colour can keep from
		// being whitened.
		const angle = Math.PI + (at / mouth.length) * 2 * Math.PI;
		put(index, 200 + 60 * Math.cos(angle), 210 + 22 * Math.sin(angle));
	}
	return mesh;
}

test("whitens teeth, and neither the lip below them nor what is between", async () => {
	const { canvas, context } = readableCanvas(size);
	const paint = (name: keyof typeof colors, top: number, height: number) => {
		context.fillStyle = `rgb(${colors[name].join(" ")})`;
		context.fillRect(0, top, size.width, height);
	};
	paint("skin", 0, 400);
	paint("teeth", 180, 28);
	paint("gap", 208, 8);
	paint("lip", 216, 40);
	const mesh = meshOf([
		...[78, 191, 80, 81, 82, 13, 312, 311, 310, 415],
		...[308, 324, 318, 402, 317, 14, 87, 178, 88, 95],
	]);
	const photo = await createImageBitmap(canvas);
	const white = await retouch(
		photo,
		[{ kind: "teethWhiten", mesh, value: 100 }],
		() => Promise.reject(new Error("Faces need no files")),
	);
	// The bitmap was taken before this, so the canvas can be reused to read the result.
	context.drawImage(white, 0, 0);
	const changeOf = (name: keyof typeof rows) => {
		const { data } = context.getImageData(200, rows[name], 1, 1);
		const changes = colors[name].map((part, at) =>
			Math.abs((data[at] as number) - part),
		);
		return Math.max(...changes);
	};
	expect(changeOf("teeth")).toBeGreaterThan(15);
	expect(changeOf("gap")).toBeLessThan(3);
	expect(changeOf("lip")).toBeLessThan(3);
});
