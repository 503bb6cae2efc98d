/** A place or a way in pixels, or in any unit that is as long across as it is down. */
export type Point = readonly [x: number, y: number];

/**
 * Moves what lies around a place, such as the tip of a nose: fully there, less and less
 * towards the edge of an ellipse, and nothing beyond it.
 */
export interface Pull {
	at: Point;
	/** The ellipse it reaches: x, y lies inside where a·x² + 2·b·x·y + c·y² < 1. */
	reach: readonly [a: number, b: number, c: number];
	/** Which way things move there. */
	move?: Point;
	/** Stretches them, by columns: `[0.1, 0, 0, 0.1]` makes them a tenth larger. */
	stretch?: readonly [number, number, number, number];
	/** Turns them clockwise, in radians. */
	turn?: number;
}

export const circle = (radius: number): Pull["reach"] => [
	radius ** -2,
	0,
	radius ** -2,
];

/** Where the picture comes from that is seen at a place after all pulls, in their order. */
export function sourceOf([x, y]: Point, pulls: readonly Pull[]): Point {
	for (let i = pulls.length - 1; i >= 0; i--) {
		const pull = pulls[i] as Pull;
		const dx = x - pull.at[0];
		const dy = y - pull.at[1];
		const [a, b, c] = pull.reach;
		const edge = a * dx * dx + 2 * b * dx * dy + c * dy * dy;
		if (edge >= 1) continue;
		const force = (1 - edge) ** 2;
		const { move, stretch, turn } = pull;
		if (move) {
			x -= force * move[0];
			y -= force * move[1];
		}
		if (stretch) {
			const [xx, xy, yx, yy] = stretch;
			x -= force * (xx * dx + yx * dy);
			y -= force * (xy * dx + yy * dy);
		}
		if (turn) {
			const cos = Math.cos(force * turn);
			const sin = Math.sin(force * turn);
			x += cos * dx + sin * dy - dx;
			y += cos * dy - sin * dx - dy;
		}
	}
	return [x, y];
}

/** The box around all that pulls touch. */
export function boxOf(pulls: readonly Pull[]): {
	left: number;
	top: number;
	right: number;
	bottom: number;
} {
	const boxes = pulls.map(({ at: [x, y], reach: [a, b, c] }) => {
		const area = a * c - b * b;
		const across = Math.sqrt(c / area);
		const down = Math.sqrt(a / area);
		return [x - across, y - down, x + across, y + down] as const;
	});
	const side = (index: 0 | 1 | 2 | 3, pick: (...all: number[]) => number) =>
		pick(...boxes.map((box) => box[index]));
	return {
		left: side(0, Math.min),
		top: side(1, Math.min),
		right: side(2, Math.max),
		bottom: side(3, Math.max),
	};
}
