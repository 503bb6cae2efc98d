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

/**
 * All places of a shape with this radius, one pixel from each other: x and y of each, in radii. Had
 * it fewer, single lights would show them as dots and stripes.
 */
export function placesIn(shape: LensShape, radius: number): Float32Array {
	const inside = contains[shape];
	const reach = Math.ceil(radius);
	const places: number[] = [];
	for (let down = -reach; down <= reach; down++)
		for (let across = -reach; across <= reach; across++) {
			const [x, y] = [across / radius, down / radius];
			if (inside(x, y)) places.push(x, y);
		}
	return Float32Array.from(places.length ? places : [0, 0]);
}
