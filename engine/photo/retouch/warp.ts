import { redrawPart } from "../../render/graphics/redrawPart.ts";
import type { Area, Size } from "../../render/placement.ts";
import { boxOf, type Point, type Pull, sourceOf } from "./pull.ts";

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

/** The photo after some pulls, whose places are in pixels of this photo. */
export async function warp(
	photo: ImageBitmap,
	pulls: readonly Pull[],
): Promise<ImageBitmap> {
	const part = pulls.length ? partOf(pulls, photo) : undefined;
	if (!part) return createImageBitmap(photo);
	const ways = new Ways(part, Math.min(...pulls.map(shortestAcross)));
	for (const pull of pulls) ways.add(pull);
	const { columns, rows, reach } = ways;
	return redrawPart(photo, {
		part,
		reach,
		shader,
		layers: { uWay: { width: columns, height: rows, numbers: ways.inParts() } },
		values: { uCells: [columns, rows] },
	});
}

function partOf(pulls: readonly Pull[], photo: Size): Area | undefined {
	const box = boxOf(pulls);
	const left = Math.max(0, Math.floor(box.left));
	const top = Math.max(0, Math.floor(box.top));
	const width = Math.min(photo.width, Math.ceil(box.right)) - left;
	const height = Math.min(photo.height, Math.ceil(box.bottom)) - top;
	return width < 2 || height < 2 ? undefined : { left, top, width, height };
}

/** The ellipse's shorter way through its middle. */
function shortestAcross({ reach: [a, b, c] }: Pull): number {
	return 2 / Math.sqrt((a + c) / 2 + Math.hypot((a - c) / 2, b));
}

/** For the corners of many cells: the way to where their picture comes from, in pixels. */
class Ways {
	readonly columns: number;
	readonly rows: number;
	readonly #numbers: Float32Array;

	constructor(
		private readonly part: Area,
		smallest: number,
	) {
		const { width, height } = part;
		const cell = Math.max(
			Math.max(width, height) / mostCells,
			smallest / cellsEach,
		);
		this.columns = Math.ceil(width / cell) + 1;
		this.rows = Math.ceil(height / cell) + 1;
		this.#numbers = new Float32Array(this.columns * this.rows * 2);
	}

	/** A pull of the picture as the ones before have left it; only its surroundings change. */
	add(pull: Pull): void {
		const { part, columns, rows } = this;
		const box = boxOf([pull]);
		const [across, down] = [
			part.width / (columns - 1),
			part.height / (rows - 1),
		];
		const from = (at: number) => Math.max(0, Math.floor(at));
		const to = (at: number, count: number) =>
			Math.min(count - 1, Math.ceil(at));
		const firstColumn = from((box.left - part.left) / across);
		const lastColumn = to((box.right - part.left) / across, columns);
		const firstRow = from((box.top - part.top) / down);
		const lastRow = to((box.bottom - part.top) / down, rows);
		const changed: number[] = [];
		for (let row = firstRow; row <= lastRow; row++)
			for (let column = firstColumn; column <= lastColumn; column++) {
				const x = part.left + column * across;
				const y = part.top + row * down;
				const [fromX, fromY] = sourceOf([x, y], [pull]);
				const [wayX, wayY] = this.#wayAt(
					(fromX - part.left) / across,
					(fromY - part.top) / down,
				);
				changed.push(fromX - x + wayX, fromY - y + wayY);
			}
		const width = (lastColumn - firstColumn + 1) * 2;
		for (let row = firstRow; row <= lastRow; row++)
			this.#numbers.set(
				changed.slice((row - firstRow) * width, (row - firstRow + 1) * width),
				(row * columns + firstColumn) * 2,
			);
	}

	#wayAt(column: number, row: number): Point {
		const { columns, rows } = this;
		const x = Math.max(0, Math.min(columns - 1.001, column));
		const y = Math.max(0, Math.min(rows - 1.001, row));
		const at = (Math.floor(y) * columns + Math.floor(x)) * 2;
		const [right, below] = [x % 1, y % 1];
		const along = (axis: 0 | 1) => {
			const number = (step: number) => this.#numbers[at + axis + step] ?? 0;
			const above = number(0) + (number(2) - number(0)) * right;
			const next = columns * 2;
			const under = number(next) + (number(next + 2) - number(next)) * right;
			return above + (under - above) * below;
		};
		return [along(0), along(1)];
	}

	/** The longest way. */
	get reach(): number {
		return this.#numbers.reduce(
			(most, way) => Math.max(most, Math.abs(way)),
			0,
		);
	}

	/** The ways as fractions of the part. */
	inParts(): Float32Array {
		const { width, height } = this.part;
		return this.#numbers.map(
			(way, index) => way / (index % 2 ? height : width),
		);
	}
}
