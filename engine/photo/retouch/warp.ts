import { boxOf, type Pull, sourceOf } from "./pull.ts";
import { redrawPart } from "./redrawPart.ts";

/** So many places are worked out across the smallest pull; all lies evenly between them. */
const cellsEach = 32;
const mostCells = 400;

const shader = `
uniform sampler2D uWay;
uniform vec2 uCells;
vec4 redraw(vec2 place) {
	vec2 way = texture(uWay, (place * (uCells - 1.0) + 0.5) / uCells).xy;
	return sharpPhotoAt(place + way);
}`;

/** The ellipse's shorter way through its middle. */
function shortestAcross({ reach: [a, b, c] }: Pull): number {
	return 2 / Math.sqrt((a + c) / 2 + Math.hypot((a - c) / 2, b));
}

/** The photo after some pulls, whose places are in pixels of this photo. */
export async function warp(
	photo: ImageBitmap,
	pulls: readonly Pull[],
): Promise<ImageBitmap> {
	const box = boxOf(pulls);
	const left = Math.max(0, Math.floor(box.left));
	const top = Math.max(0, Math.floor(box.top));
	const width = Math.min(photo.width, Math.ceil(box.right)) - left;
	const height = Math.min(photo.height, Math.ceil(box.bottom)) - top;
	if (!pulls.length || width < 2 || height < 2) return createImageBitmap(photo);

	const cell = Math.max(
		Math.max(width, height) / mostCells,
		Math.min(...pulls.map(shortestAcross)) / cellsEach,
	);
	const columns = Math.ceil(width / cell) + 1;
	const rows = Math.ceil(height / cell) + 1;
	const numbers = new Float32Array(columns * rows * 2);
	let reach = 0;
	for (let row = 0, at = 0; row < rows; row++)
		for (let column = 0; column < columns; column++) {
			const x = left + (column / (columns - 1)) * width;
			const y = top + (row / (rows - 1)) * height;
			const [fromX, fromY] = sourceOf([x, y], pulls);
			numbers[at++] = (fromX - x) / width;
			numbers[at++] = (fromY - y) / height;
			reach = Math.max(reach, Math.abs(fromX - x), Math.abs(fromY - y));
		}
	return redrawPart(photo, {
		...{ part: { left, top, width, height }, reach, shader },
		layers: { uWay: { width: columns, height: rows, numbers } },
		values: { uCells: [columns, rows] },
	});
}
