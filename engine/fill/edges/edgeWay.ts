import type { Level } from "../raster.ts";
import type { Bridge } from "./bridge.ts";

/** A place beside an edge: how many points along it, and how many pixels to its right. */
interface Beside {
	along: number;
	aside: number;
}

/** What is known of an edge on one side of the hole: where that begins, and for how long. */
export interface Bank {
	near: number;
	length: number;
	/** Away from the hole. */
	step: 1 | -1;
}

/** The way of an edge through a picture, at one of its sizes. */
export class EdgeWay {
	readonly #xs: Float32Array;
	readonly #ys: Float32Array;

	readonly #level: Level;
	readonly #scale: number;
	readonly #reach: number;

	/** `scale` says how many pixels lie between two points of the bridge. */
	constructor(level: Level, { xs, ys }: Bridge, scale: number, reach: number) {
		this.#level = level;
		this.#scale = scale;
		this.#reach = reach;
		const placed = (at: number) => (at + 0.5) * scale - 0.5;
		this.#xs = xs.map(placed);
		this.#ys = ys.map(placed);
	}

	#point(at: number) {
		const x = this.#xs[at] as number;
		const y = this.#ys[at] as number;
		const wayX = (this.#xs[at + 1] as number) - (this.#xs[at - 1] as number);
		const wayY = (this.#ys[at + 1] as number) - (this.#ys[at - 1] as number);
		const length = Math.hypot(wayX, wayY) || 1;
		return { x, y, wayX: wayX / length, wayY: wayY / length };
	}

	#placeOf({ along, aside }: Beside): [number, number] {
		const last = this.#xs.length - 3;
		const at = Math.min(Math.max(Math.floor(along), 1), last);
		const share = along - at;
		const [one, next] = [this.#point(at), this.#point(at + 1)];
		const mix = (from: number, to: number) => from + (to - from) * share;
		return [
			mix(one.x, next.x) - mix(one.wayY, next.wayY) * aside,
			mix(one.y, next.y) + mix(one.wayX, next.wayX) * aside,
		];
	}

	/** Where what is known of the edge begins, from a point in the hole on. */
	bank(from: number, step: 1 | -1): Bank {
		const last = step > 0 ? this.#xs.length - 3 : 2;
		let near = from;
		while (near !== last && !this.#isKnown(near)) near += step;
		// Between pixels the hole's own colours would shine through.
		if (near !== last) near += step;
		let end = near;
		while (end !== last && this.#isKnown(end)) end += step;
		return { near, length: Math.abs(end - near) - 1, step };
	}

	#isKnown(along: number): boolean {
		const { width, height, hole } = this.#level;
		for (let aside = -this.#reach; aside <= this.#reach; aside++) {
			const [x, y] = this.#placeOf({ along, aside }).map(Math.round) as [
				...[number, number],
			];
			if (x < 0 || y < 0 || x >= width || y >= height) return false;
			if (hole[y * width + x]) return false;
		}
		return true;
	}

	/** The colour at a place, also between pixels. */
	read(place: Beside, to: Float64Array): void {
		const { width, height, data } = this.#level;
		const [x, y] = this.#placeOf(place);
		const inX = Math.min(Math.max(x, 0), width - 1.001);
		const inY = Math.min(Math.max(y, 0), height - 1.001);
		const left = Math.floor(inX);
		const top = Math.floor(inY);
		const right = inX - left;
		const below = inY - top;
		const from = (top * width + left) * 4;
		const under = from + width * 4;
		for (let part = 0; part < 4; part++)
			to[part] =
				((data[from + part] as number) * (1 - right) +
					(data[from + 4 + part] as number) * right) *
					(1 - below) +
				((data[under + part] as number) * (1 - right) +
					(data[under + 4 + part] as number) * right) *
					below;
	}

	/** Calls for each pixel within reach of the way between two points. */
	around(
		from: number,
		to: number,
		call: (pixel: number, place: Beside) => void,
	): void {
		const { width, height } = this.#level;
		const more = this.#reach + Math.ceil(this.#scale);
		const xs = this.#xs.subarray(from, to + 1);
		const ys = this.#ys.subarray(from, to + 1);
		const left = Math.max(0, Math.floor(Math.min(...xs)) - more);
		const top = Math.max(0, Math.floor(Math.min(...ys)) - more);
		const right = Math.min(width, Math.ceil(Math.max(...xs)) + more + 1);
		const bottom = Math.min(height, Math.ceil(Math.max(...ys)) + more + 1);
		const across = Math.max(0, right - left);
		const least = new Float32Array(across * Math.max(0, bottom - top));
		const nearest = new Int32Array(least.length);
		least.fill((this.#reach + 0.5) ** 2);
		for (let at = from; at <= to; at++) {
			const [pointX, pointY] = [this.#xs[at] as number, this.#ys[at] as number];
			const [middleX, middleY] = [Math.round(pointX), Math.round(pointY)];
			const endX = Math.min(right, middleX + more + 1);
			const endY = Math.min(bottom, middleY + more + 1);
			for (let y = Math.max(top, middleY - more); y < endY; y++)
				for (let x = Math.max(left, middleX - more); x < endX; x++) {
					const away = (x - pointX) ** 2 + (y - pointY) ** 2;
					const index = (y - top) * across + x - left;
					if (away >= (least[index] as number)) continue;
					least[index] = away;
					nearest[index] = at;
				}
		}
		for (let index = 0; index < nearest.length; index++) {
			const at = nearest[index] as number;
			if (!at) continue;
			const x = left + (index % across);
			const y = top + Math.trunc(index / across);
			const point = this.#point(at);
			const [awayX, awayY] = [x - point.x, y - point.y];
			const along = awayX * point.wayX + awayY * point.wayY;
			const aside = awayY * point.wayX - awayX * point.wayY;
			call(y * width + x, { along: at + along / this.#scale, aside });
		}
	}
}
