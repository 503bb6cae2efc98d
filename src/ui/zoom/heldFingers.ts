interface Place {
	x: number;
	y: number;
}

/** How fingers hold something: by their middle; two of them also size and turn it. */
interface Hold extends Place {
	/** How far apart they are; 0 for a single one. */
	span: number;
	/** Of the line through them, in degrees. */
	angle: number;
}

/** The fingers that are down on something. */
export class HeldFingers {
	#places = new Map<number, Place>();

	get count(): number {
		return this.#places.size;
	}

	down(finger: number, place: Place): void {
		this.#places.set(finger, place);
	}

	/** How they held it before and after one of them moved; nothing when it isn't down here. */
	move(finger: number, place: Place): { before: Hold; now: Hold } | undefined {
		if (!this.#places.has(finger)) return undefined;
		const before = this.#hold();
		this.#places.set(finger, place);
		return { before, now: this.#hold() };
	}

	/** Whether this was the last one. */
	up(finger: number): boolean {
		return this.#places.delete(finger) && !this.#places.size;
	}

	#hold(): Hold {
		const [one = { x: 0, y: 0 }, two = one] = this.#places.values();
		return {
			x: (one.x + two.x) / 2,
			y: (one.y + two.y) / 2,
			span: Math.hypot(two.x - one.x, two.y - one.y),
			angle: (Math.atan2(two.y - one.y, two.x - one.x) * 180) / Math.PI,
		};
	}
}
