import type { Point } from "../../pull.ts";
import { curve } from "../mesh/curves.ts";
import {
	type EyeLids,
	eyeLids,
	isEyeClosed,
	openingOf,
} from "../mesh/eyeLids.ts";
import type { MakeUpBrush } from "./makeUpBrush.ts";

/** The parts of a make-up and what a look says of each; colours are "#rrggbb". */
interface Looks {
	/** Skin without spots, beneath all else. */
	foundation: object;
	lips: { color: string; gloss?: number };
	blush: { color: string; high?: boolean };
	contour: { color: string };
	highlight: { color: string };
	eyeShadow: { lid: string; crease: string; lower?: boolean };
	/** Thickness and wing in widths of the eye. */
	eyeliner: { color: string; thickness: number; wing: number; lower?: boolean };
	/** Length in widths of the eye. */
	eyelashes: { length: number; lower?: boolean };
	/** Without a colour they are fuller, in their own. */
	eyebrows: { color?: string };
}

export type MakeUpPart = keyof Looks;

export type MakeUpLook = {
	[P in MakeUpPart]: { part: P } & Looks[P];
}[MakeUpPart];

/** What it is painted with: each lies on a face in a way of its own. */
export type LayerKind = "powder" | "brows" | "lips" | "stain" | "ink";

type Drawing<P extends MakeUpPart> = {
	[Kind in LayerKind]?: (brush: MakeUpBrush, look: Looks[P]) => void;
};

/** Rows of points from the nose outwards. */
export interface Eye extends EyeLids {
	/** Where the lid folds, and halfway from there to the brow. */
	fold: readonly number[];
	above: readonly number[];
	below: readonly number[];
	browTop: readonly number[];
	browEnd: readonly number[];
	/** Away from the nose: to the left or to the right of the viewer. */
	side: -1 | 1;
}

export const eyes: readonly Eye[] = [
	{
		...eyeLids[0],
		fold: [190, 56, 28, 27, 29, 30, 247],
		above: [189, 221, 222, 223, 224, 225, 113],
		below: [112, 26, 22, 23, 24, 110, 25],
		browTop: [107, 66, 105, 63, 70],
		browEnd: [55, 65, 52, 53, 46],
		side: -1,
	},
	{
		...eyeLids[1],
		fold: [414, 286, 258, 257, 259, 260, 467],
		above: [413, 441, 442, 443, 444, 445, 342],
		below: [341, 256, 252, 253, 254, 339, 255],
		browTop: [336, 296, 334, 293, 300],
		browEnd: [285, 295, 282, 283, 276],
		side: 1,
	},
];

export const lipsOutside = [
	...[61, 185, 40, 39, 37, 0, 267, 269, 270, 409],
	...[291, 375, 321, 405, 314, 17, 84, 181, 91, 146],
];
const lipsInside = [
	...[78, 191, 80, 81, 82, 13, 312, 311, 310, 415],
	...[308, 324, 318, 402, 317, 14, 87, 178, 88, 95],
];

/** The middle of both lips' red, around the mouth. */
export const lipLine = [61, 39, 0, 269, 291, 405, 17, 181];
export const parts: { [P in MakeUpPart]: Drawing<P> } = {
	foundation: {},
	lips: {
		lips(brush, { color, gloss = 0 }) {
			const { frame } = brush;
			const shape = new Path2D(
				`${curve(frame.points(lipsOutside), true)}${curve(frame.points(lipsInside), true)}`,
			);
			const lips = brush.colorOf(lipLine);
			brush.fill(shape, 0.012, brush.wayTo(lips, color, [0.7, 0.9]), "evenodd");
			if (gloss)
				brush.spot(
					[14, 17],
					[0.09, 0.018],
					0,
					brush.wayTo(lips, "#ffffff", [gloss, 0]),
				);
		},
	},
	blush: {
		powder(brush, { color, high = false }) {
			const tone = brush.wayTo(brush.skin, color, [0.15, 0.6]);
			const size = high ? ([0.26, 0.12] as const) : ([0.23, 0.15] as const);
			brush.spot(high ? [117, 123, 50] : [50, 205], size, -0.4, tone);
			brush.spot(high ? [346, 352, 280] : [280, 425], size, 0.4, tone);
		},
	},
	contour: {
		powder(brush, { color }) {
			const tone = brush.wayTo(brush.skin, color, [0.3, 0.3]);
			brush.spot([147, 177, 187], [0.24, 0.08], -0.6, tone);
			brush.spot([376, 401, 411], [0.24, 0.08], 0.6, tone);
			brush.spot([54, 21], [0.1, 0.2], 0.3, tone);
			brush.spot([284, 251], [0.1, 0.2], -0.3, tone);
		},
	},
	highlight: {
		powder(brush, { color }) {
			const tone = brush.wayTo(brush.skin, color, [0.4, 0.2]);
			brush.spot([117, 111], [0.15, 0.05], -0.4, tone);
			brush.spot([346, 340], [0.15, 0.05], 0.4, tone);
			brush.spot([197, 195, 5], [0.028, 0.15], 0, tone);
			brush.spot([0, 164], [0.035, 0.018], 0, tone);
		},
	},
	eyeShadow: {
		stain(brush, { lid, crease, lower }) {
			const { context, frame, photo } = brush;
			for (const eye of brush.eyes) {
				// There may be make-up on it already.
				const skin = brush.colorOf([...eye.fold, ...eye.above.toReversed()]);
				const deep = brush.wayTo(skin, crease, [0.6, 0.7]);
				brush.fill(brush.band(eye.upper, eye.above, 0.6), 0.05, deep);
				brush.fill(
					brush.band(eye.upper, eye.fold),
					0.025,
					brush.wayTo(skin, lid, [0.8, 0.9]),
				);
				if (lower)
					brush.fill(brush.band(eye.lower, eye.below, 0.5), 0.02, deep);
				if (isEyeClosed(eye, frame, photo)) continue;
				// What is seen of the eye stays as it is.
				context.save();
				context.globalAlpha = 1;
				context.globalCompositeOperation = "destination-out";
				const opening = openingOf(eye);
				brush.fill(
					new Path2D(curve(frame.points(opening), true)),
					0.006,
					"#fff",
				);
				context.restore();
			}
		},
	},
	eyebrows: {
		brows(brush, { color }) {
			for (const { browTop, browEnd } of brush.eyes) {
				const edge = [...browTop, ...browEnd.toReversed()];
				const shape = new Path2D(curve(brush.frame.points(edge), true));
				const own = brush.colorOf(edge);
				brush.fill(
					shape,
					0.04,
					color ? brush.wayTo(own, color, [0.7, 0.7]) : fuller,
				);
			}
		},
	},
	eyeliner: {
		ink(brush, { color, thickness, wing, lower }) {
			const { context, frame } = brush;
			context.fillStyle = color;
			for (const eye of brush.eyes) {
				// The lashes of a closed eye lie where the lids meet.
				const isClosed = isEyeClosed(eye, brush.frame, brush.photo);
				const upper = frame.points(isClosed ? eye.lower : eye.upper);
				const corner = upper.at(-1) as Point;
				const width = far(upper[0] as Point, corner);
				const [x, y] = frame.way([eye.side * 0.86, -0.5, 0]);
				const share = (width * wing) / frame.width;
				const end: Point = [corner[0] + x * share, corner[1] + y * share];
				const thick = width * thickness;
				const up = frame.way([0, -1, 0]);
				// Thickest at the outer corner, from where it runs out into the wing.
				context.fill(
					lineOf([...upper, end], up, (at) =>
						at < 0.88 ? thick * (0.2 + at) : thick * 1.08 * ((1 - at) / 0.12),
					),
				);
				const down = frame.way([0, 1, 0]);
				if (lower && !isClosed)
					context.fill(
						lineOf(
							frame.points(eye.lower.slice(3)),
							down,
							(at) => thick * 0.6 * at,
						),
					);
			}
		},
	},
	eyelashes: {
		ink(brush, { length, lower }) {
			for (const eye of brush.eyes) {
				if (isEyeClosed(eye, brush.frame, brush.photo)) {
					drawLashes(brush, eye.lower, eye.side, length);
					continue;
				}
				drawLashes(brush, eye.upper, eye.side, -length);
				if (lower) drawLashes(brush, eye.lower, eye.side, length * 0.3);
			}
		},
	},
};

/** The way from a colour to a darker one of the same hue. */
const fuller = "#5c8080";

const far = (a: Point, b: Point) => Math.hypot(b[0] - a[0], b[1] - a[1]);

/** A place on a row of points, and the way on from there, of length 1. */
function along(points: readonly Point[], share: number) {
	const at = Math.min(0.9999, share) * (points.length - 1);
	const index = Math.floor(at);
	const [from, to] = [points[index], points[index + 1]] as [Point, Point];
	const length = far(from, to) || 1;
	const way: Point = [(to[0] - from[0]) / length, (to[1] - from[1]) / length];
	const part = (at % 1) * length;
	const place: Point = [from[0] + way[0] * part, from[1] + way[1] * part];
	return { place, way };
}

/** A line beside a row of points, on the side that `towards` leads to. */
function lineOf(
	points: readonly Point[],
	towards: Point,
	thickness: (share: number) => number,
): Path2D {
	const steps = 32;
	const near: Point[] = [];
	const edge: Point[] = [];
	for (let step = 0; step <= steps; step++) {
		const share = step / steps;
		const { place, way } = along(points, share);
		const side = Math.sign(way[0] * towards[1] - way[1] * towards[0]) || 1;
		const thick = thickness(share) * side;
		near.push(place);
		edge.push([place[0] - way[1] * thick, place[1] + way[0] * thick]);
	}
	return new Path2D(`M${[...near, ...edge.toReversed()].join("L")}Z`);
}

const lashesEach = 34;

/** Hairs that grow out of a lid, `length` widths of the eye downwards. */
function drawLashes(
	{ context, frame }: MakeUpBrush,
	lid: readonly number[],
	side: number,
	length: number,
): void {
	const points = frame.points(lid);
	const width = far(points[0] as Point, points.at(-1) as Point);
	const unit = width / frame.width;
	context.fillStyle = "#17100e";
	for (let hair = 0; hair < lashesEach; hair++) {
		const share = 0.1 + (hair / (lashesEach - 1)) * 0.88;
		const { place } = along(points, share);
		const uneven = 0.75 + 0.25 * Math.sin(hair * 12.99);
		const long = length * uneven * (0.45 + 0.55 * Math.sin(share * 2.4)) * unit;
		const lean = (share - 0.3) * 0.95 * side;
		const reach = Math.abs(long);
		// They stand out of the face, which is seen where that is turned away.
		const [bendX, bendY] = frame.way([
			reach * lean * 0.9,
			long * 0.45,
			reach * 0.7,
		]);
		const [tipX, tipY] = frame.way([reach * lean * 1.25, long, reach * 0.85]);
		const [x, y] = place;
		const thick = width * 0.006;
		context.fill(
			new Path2D(
				`M${x - thick} ${y}Q${x + bendX} ${y + bendY} ${x + tipX} ${y + tipY}Q${x + bendX + thick} ${y + bendY} ${x + thick} ${y}Z`,
			),
		);
	}
}
