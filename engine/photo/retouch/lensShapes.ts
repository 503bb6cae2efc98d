/** What bright spots behind the subject look like, by the opening of the lens. */
export const lensShapes = [
	"circle",
	"triangle",
	"rectangle",
	"hexagon",
	"heart",
] as const;

export type LensShape = (typeof lensShapes)[number];

/** Whether a place lies in the shape; all of them fit into the circle around (0, 0), y grows downwards. */
const contains: Record<LensShape, (x: number, y: number) => boolean> = {
	circle: (x, y) => Math.hypot(x, y) <= 1,
	triangle: (x, y) => y <= 0.5 && Math.abs(x) <= (y + 1) / Math.sqrt(3),
	rectangle: (x, y) => Math.abs(x) <= 0.8 && Math.abs(y) <= 0.6,
	hexagon: (x, y) =>
		Math.abs(y) <= Math.sqrt(3) / 2 &&
		Math.abs(x) + Math.abs(y) / Math.sqrt(3) <= 1,
	heart: (x, y) => {
		const [across, up] = [x * 1.2, 0.1 - y * 1.2];
		return (across ** 2 + up ** 2 - 1) ** 3 <= across ** 2 * up ** 3;
	},
};

/** About so many places all over a shape, evenly spread: x and y of each. */
export function placesIn(shape: LensShape, count: number): Float32Array {
	const inside = contains[shape];
	const grid = (steps: number) => {
		const places: number[] = [];
		for (let row = 0; row < steps; row++)
			for (let column = 0; column < steps; column++) {
				// Every other row is moved by half a step, so that no lines show.
				const x = ((column + 0.25 + (row % 2) / 2) / steps) * 2.4 - 1.2;
				const y = ((row + 0.5) / steps) * 2.4 - 1.2;
				if (inside(x, y)) places.push(x, y);
			}
		return places;
	};
	const sparse = grid(24).length / 2;
	return Float32Array.from(grid(Math.round(24 * Math.sqrt(count / sparse))));
}
