/** What is stretched: the middle in fractions of the photo, half axes by its width. */
export interface StretchArea {
	x: number;
	y: number;
	across: number;
	down: number;
	/** Clockwise, in radians. */
	angle: number;
}

/** Bands reach from edge to edge; only ovals can be turned. */
export type StretchShape = "round" | "oval" | "rows" | "columns";

/** Where a finger takes hold of an area: an edge, the middle, or what turns it. */
export type Grip = "top" | "right" | "bottom" | "left" | "turn" | "middle";

export const gripsOf: Readonly<Record<StretchShape, readonly Grip[]>> = {
	rows: ["top", "bottom", "middle"],
	columns: ["left", "right", "middle"],
	round: ["right", "middle"],
	oval: ["top", "right", "bottom", "left", "turn", "middle"],
};

/** A place on the photo, both ways by its width. */
export interface Point {
	x: number;
	y: number;
}

const smallest = 0.04;

const within = (value: number, least: number, most: number) =>
	Math.max(least, Math.min(most, value));

/** An area that lies within its photo, whose height is given by its width. */
export function withinPhoto(
	area: StretchArea,
	shape: StretchShape,
	height: number,
): StretchArea {
	let { x, y, across, down } = area;
	if (shape === "round") across = down = Math.min(across, 0.5, height / 2);
	if (shape !== "rows") {
		across = Math.min(across, 0.5);
		x = within(x, across, 1 - across);
	}
	if (shape !== "columns") {
		down = Math.min(down, height / 2);
		y = within(y, down / height, 1 - down / height);
	}
	return { ...area, x, y, across, down };
}

/** What becomes of an area when a finger pulls a grip of it. Opposite edges move alike. */
export function pulled(
	area: StretchArea,
	shape: StretchShape,
	grip: Grip,
	[from, to]: readonly [Point, Point],
	height: number,
): StretchArea {
	const { x, y, across, down, angle } = area;
	const middle = { x, y: y * height };
	const way = { x: to.x - from.x, y: to.y - from.y };
	if (grip === "middle") {
		const moved = { ...area, x: x + way.x, y: y + way.y / height };
		return withinPhoto(moved, shape, height);
	}
	if (grip === "turn") {
		const [before, after] = [from, to].map((at) =>
			Math.atan2(at.y - middle.y, at.x - middle.x),
		) as [number, number];
		return { ...area, angle: angle + after - before };
	}
	const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
	const outwards = {
		right: way.x * cos + way.y * sin,
		left: -way.x * cos - way.y * sin,
		bottom: way.y * cos - way.x * sin,
		top: way.x * sin - way.y * cos,
	}[grip];
	const grown = (half: number) => Math.max(smallest, half + outwards);
	if (shape === "round") {
		const room = Math.min(x, 1 - x, middle.y, height - middle.y);
		const radius = Math.min(grown(across), room);
		return { ...area, across: radius, down: radius };
	}
	const isAcross = grip === "left" || grip === "right";
	const larger = isAcross
		? { ...area, across: grown(across) }
		: { ...area, down: grown(down) };
	return withinPhoto(larger, shape, height);
}
