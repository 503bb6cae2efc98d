import type { Size } from "../render/placement.ts";
import type { View } from "./cameraWay.ts";
import { type Depths, rowsOf } from "./depths.ts";

/** Between places so many pixels apart, a picture is moved evenly. */
const cellPixels = 16;
/** Depths change slowly: after so many guesses a place is known well enough. */
const guesses = 3;
/** Places are whole numbers of this share of a pixel. */
const stepsPerPixel = 65536;

interface Planes extends Size {
	/** As films store pictures: how light each pixel is, then how blue and red each four are. */
	data: Uint8Array;
}

/**
 * A photo as a camera sees it that moves before it, drawn as encoders take it. It needs no
 * graphics card, and looks the same as `MovingPhoto`.
 */
export class MovingPlanes {
	readonly #photo: Size;
	readonly #fours: Int32Array;
	readonly #depths: Depths;
	readonly #rowDepths: Float32Array;
	readonly #film: Size;
	readonly #columns: number;
	readonly #rows: number;
	/** Where in the photo each of these places comes from. */
	readonly #across: Int32Array;
	readonly #down: Int32Array;

	constructor(photo: Planes, depths: Depths, film: Size) {
		this.#photo = photo;
		this.#fours = foursOf(photo);
		this.#depths = depths;
		this.#rowDepths = rowsOf(depths);
		this.#film = film;
		this.#columns = Math.ceil(film.width / cellPixels) + 1;
		this.#rows = Math.ceil(film.height / cellPixels) + 1;
		this.#across = new Int32Array(this.#columns * this.#rows);
		this.#down = new Int32Array(this.#columns * this.#rows);
	}

	draw(view: View, planes: Uint8Array): void {
		this.#find(view);
		const [photo, film] = [this.#photo, this.#film];
		const [all, filmed] = [photo, film].map(({ width, height }) => ({
			light: width * height,
			color: (width * height) / 4,
		})) as [
			Record<"light" | "color", number>,
			Record<"light" | "color", number>,
		];
		this.#drawPlane(0, planes, 0, 0);
		for (const color of [0, 1])
			this.#drawPlane(
				all.light + color * all.color,
				planes,
				filmed.light + color * filmed.color,
				1,
			);
	}

	#find({ far, near }: View): void {
		const [photo, film] = [this.#photo, this.#film];
		const right = (photo.width - 1.01) * stepsPerPixel;
		const bottom = (photo.height - 1.01) * stepsPerPixel;
		for (let row = 0, at = 0; row < this.#rows; row++) {
			const top = (row * cellPixels + 0.5) / film.height;
			for (let column = 0; column < this.#columns; column++, at++) {
				const left = (column * cellPixels + 0.5) / film.width;
				let x = left;
				let y = top;
				for (let guess = 0; guess < guesses; guess++) {
					const depth = this.#depthAt(x, y);
					const rowDepth = this.#rowDepthAt(y);
					x =
						(left - far.left - (near.left - far.left) * depth) /
						(far.size + (near.size - far.size) * depth);
					y =
						(top - far.top - (near.top - far.top) * rowDepth) /
						(far.size + (near.size - far.size) * rowDepth);
				}
				const sourceX = (x * photo.width - 0.5) * stepsPerPixel;
				const sourceY = (y * photo.height - 0.5) * stepsPerPixel;
				this.#across[at] = Math.min(Math.max(0, sourceX), right);
				this.#down[at] = Math.min(Math.max(0, sourceY), bottom);
			}
		}
	}

	#depthAt(x: number, y: number): number {
		const { width, height, values } = this.#depths;
		const across = Math.min(Math.max(0, x), 0.9999) * (width - 1);
		const down = Math.min(Math.max(0, y), 0.9999) * (height - 1);
		const at = Math.floor(down) * width + Math.floor(across);
		const [right, below] = [across % 1, down % 1];
		const mix = (at: number) =>
			(values[at] as number) * (1 - right) + (values[at + 1] as number) * right;
		return mix(at) * (1 - below) + mix(at + width) * below;
	}

	#rowDepthAt(y: number): number {
		const rows = this.#rowDepths;
		const down = Math.min(Math.max(0, y), 0.9999) * (rows.length - 1);
		const row = Math.floor(down);
		const [above, below] = [rows[row] as number, rows[row + 1] as number];
		return above + (below - above) * (down - row);
	}

	/** Planes of colours are halved once. */
	#drawPlane(
		from: number,
		planes: Uint8Array,
		to: number,
		halved: 0 | 1,
	): void {
		const width = this.#film.width >> halved;
		const height = this.#film.height >> halved;
		const cell = cellPixels >> halved;
		const columns = this.#columns;
		const across = new Int32Array(columns);
		const down = new Int32Array(columns);
		for (let y = 0; y < height; y++) {
			const share = (y % cell) / cell;
			const row = Math.floor(y / cell) * columns;
			for (const [places, line] of [
				[this.#across, across],
				[this.#down, down],
			] as const)
				for (let column = 0; column < columns; column++) {
					const upper = places[row + column] as number;
					const lower = places[row + column + columns] as number;
					line[column] = (upper + (lower - upper) * share) / (1 << halved);
				}
			const target = to + y * width;
			const line = this.#photo.width >> halved;
			drawLine(
				this.#fours,
				from,
				line,
				across,
				down,
				cell,
				planes,
				target,
				width,
			);
		}
	}
}

/**
 * Each pixel together with those to its right, below and between them: a place between pixels
 * is read at once.
 */
function foursOf({ width, height, data }: Planes): Int32Array {
	const fours = new Int32Array(data.length);
	const light = width * height;
	for (let at = 0; at < data.length; at++) {
		const below = at + (at < light ? width : width >> 1);
		fours[at] =
			(data[at] as number) |
			((data[at + 1] as number) << 8) |
			((data[below] as number) << 16) |
			((data[below + 1] as number) << 24);
	}
	return fours;
}

/** Reads a line of a plane where the places lead, evenly between two of them. */
function drawLine(
	fours: Int32Array,
	from: number,
	line: number,
	across: Int32Array,
	down: Int32Array,
	cell: number,
	planes: Uint8Array,
	to: number,
	width: number,
): void {
	for (let x = 0, column = 0; x < width; column++) {
		let sourceX = across[column] as number;
		let sourceY = down[column] as number;
		const stepX = (((across[column + 1] as number) - sourceX) / cell) | 0;
		const stepY = (((down[column + 1] as number) - sourceY) / cell) | 0;
		const end = Math.min(width, x + cell);
		for (; x < end; x++) {
			const four = fours[
				from + Math.imul(sourceY >> 16, line) + (sourceX >> 16)
			] as number;
			const right = (sourceX >> 8) & 255;
			const below = (sourceY >> 8) & 255;
			// The upper and the lower two are mixed side by side in one number.
			const mixed =
				(Math.imul(four & 0xff00ff, 256 - right) +
					Math.imul((four >>> 8) & 0xff00ff, right)) |
				0;
			planes[to + x] =
				(Math.imul(mixed & 0xffff, 256 - below) +
					Math.imul(mixed >>> 16, below) +
					32768) >>>
				16;
			sourceX += stepX;
			sourceY += stepY;
		}
	}
}
