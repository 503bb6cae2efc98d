type Sides = readonly [Float32Array, Float32Array];

/** Where other sound takes the place of what was waiting, they cross for so long. */
const crossFrames = 480;

/** The sound that waits to be played, one block after the other. */
export class SoundQueue {
	/** Frames that were played. */
	played = 0;
	#blocks: Sides[] = [];
	/** Played frames of the first block. */
	#offset = 0;

	clear(): void {
		this.#blocks = [];
		this.#offset = this.played = 0;
	}

	push(block: Sides): void {
		this.#blocks.push(block);
	}

	/** From a frame on, `block` and what is pushed after it is heard instead. */
	replaceFrom(frame: number, block: Sides): void {
		const late = Math.max(0, this.played - frame);
		const [left, right] = block.map((side) => side.subarray(late)) as [
			Float32Array,
			Float32Array,
		];
		const kept: Sides[] = [];
		let from = this.played - this.#offset;
		let crossed = 0;
		const fresh = [left, right] as const;
		const start = frame + late;
		for (const old of this.#blocks) {
			const inside = start - from;
			const { length } = old[0];
			if (inside > 0) kept.push(inside < length ? sidesUpTo(old, inside) : old);
			for (
				let n = Math.max(0, inside);
				n < length && crossed < Math.min(crossFrames, left.length);
				n++, crossed++
			) {
				const share = crossed / crossFrames;
				for (const side of [0, 1] as const) {
					const [was, is] = [
						old[side][n] as number,
						fresh[side][crossed] as number,
					];
					fresh[side][crossed] = was + (is - was) * share;
				}
			}
			from += length;
		}
		if (!kept.length) this.#offset = 0;
		this.#blocks = left.length ? [...kept, fresh] : kept;
	}

	/** Fills both sides as far as there is sound, and tells how far. */
	read([left, right]: Sides): number {
		let filled = 0;
		while (filled < left.length && this.#blocks[0]) {
			const [blockLeft, blockRight] = this.#blocks[0];
			const end = Math.min(
				this.#offset + left.length - filled,
				blockLeft.length,
			);
			left.set(blockLeft.subarray(this.#offset, end), filled);
			right.set(blockRight.subarray(this.#offset, end), filled);
			filled += end - this.#offset;
			this.#offset = end;
			if (end < blockLeft.length) continue;
			this.#blocks.shift();
			this.#offset = 0;
		}
		this.played += filled;
		return filled;
	}
}

const sidesUpTo = ([left, right]: Sides, frames: number): Sides => [
	left.subarray(0, frames),
	right.subarray(0, frames),
];
