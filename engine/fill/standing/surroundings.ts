import type { Raster } from "../raster.ts";

/** Colours may differ by so much from what was seen before, and as much more as they often do. */
const slackLevels = 12;
/** Each so many pixels tell whether all has become lighter or darker. */
const lookedAt = 13;
/** From picture to picture, what is usual changes by so much at most. */
const adaptedLevels = 2;

/**
 * Remembers what lies around a hole in a film. Who walks past it would leave bits in the hole,
 * which is filled with its surroundings; water and leaves, which always move, are to move there.
 */
export class Surroundings {
	/** The usual colours, and how much each pixel mostly differs from them. */
	readonly #usual: Float32Array;
	readonly #changes: Float32Array;

	constructor({ data }: Raster) {
		this.#usual = Float32Array.from(data);
		this.#changes = new Float32Array(data.length / 4);
	}

	/** Puts what is usual into the place of what only passes by, and tells where that was. */
	clear({ data }: Raster): Uint8Array {
		const isPassing = new Uint8Array(data.length / 4);
		const usual = this.#usual;
		const changes = this.#changes;
		const light = [0, 1, 2].map((part) => lighterBy(data, usual, part));
		for (let at = 0; at < data.length; at += 4)
			for (let part = 0; part < 3; part++)
				(usual[at + part] as number) += light[part] as number;
		for (let pixel = 0, at = 0; at < data.length; pixel++, at += 4) {
			const red = (data[at] as number) - (usual[at] as number);
			const green = (data[at + 1] as number) - (usual[at + 1] as number);
			const blue = (data[at + 2] as number) - (usual[at + 2] as number);
			const change = Math.max(Math.abs(red), Math.abs(green), Math.abs(blue));
			const most = (changes[pixel] as number) + slackLevels;
			(changes[pixel] as number) += Math.min(
				Math.max(1.5 * change - (changes[pixel] as number), -adaptedLevels),
				adaptedLevels,
			);
			const isNew = Math.min(Math.max((2 * (change - most)) / most, 0), 1);
			isPassing[pixel] = isNew > 0.5 ? 1 : 0;
			const step = change > most ? adaptedLevels / change : 0.3;
			for (let part = 0; part < 3; part++) {
				const apart = part === 0 ? red : part === 1 ? green : blue;
				data[at + part] = (data[at + part] as number) - isNew * apart;
				(usual[at + part] as number) += step * apart;
			}
		}
		return isPassing;
	}
}

/** By how much most of a picture is lighter than before. */
function lighterBy(
	data: Uint8ClampedArray,
	before: Float32Array,
	part: number,
): number {
	const counts = new Uint32Array(512);
	let count = 0;
	for (let at = part; at < data.length; at += 4 * lookedAt) {
		const apart = (data[at] as number) - (before[at] as number);
		(counts[Math.round(apart) + 256] as number)++;
		count++;
	}
	let [sum, middle] = [0, 0];
	while (sum <= count / 2 && middle < counts.length)
		sum += counts[middle++] as number;
	return middle - 257;
}
