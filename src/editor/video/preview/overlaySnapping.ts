import type { OverlayPlacement } from "../../../project/timelineItem.ts";

/** A line across the canvas that something being moved lies on or near. */
export interface GuideLine {
	/** Vertical lines stand at an x position, horizontal ones at a y position. */
	axis: "vertical" | "horizontal";
	/** Fraction of the canvas. */
	position: number;
	/** Whether it belongs to the canvas itself, not to another overlay. */
	ofCanvas: boolean;
}

interface Surroundings {
	/** Of the canvas on screen, in pixels. */
	width: number;
	height: number;
	/** The other overlays to be seen. */
	others: readonly OverlayPlacement[];
}

interface Snapped {
	placement: OverlayPlacement;
	lines: readonly GuideLine[];
	/** Names the guides that it lies on; the next step gets them back. */
	tags: ReadonlySet<string>;
}

const snapPixels = 2;
/** A guide once reached lets go later. */
const holdPixels = 4;
const nearPixels = 8;
export const smallestSize = 0.05;

/** One direction of the canvas. */
interface Side {
	axis: GuideLine["axis"];
	tag: "x:" | "y:";
	pixels: number;
	position: "posX" | "posY";
	/** Where something begins and ends there, turned as it is. */
	extent: (placement: OverlayPlacement) => { start: number; size: number };
}

/** Pulls an overlay that is being moved, or sized around its centre, onto the guides. */
export function computeSnapGuides(
	placement: OverlayPlacement,
	surroundings: Surroundings,
	previous: ReadonlySet<string>,
	isScaling: boolean,
): Snapped {
	const sides = sidesOf(surroundings).map((side) => ({
		side,
		guides: guidesOf(side, surroundings.others),
	}));
	const snapped = isScaling
		? scaledOnto(placement, sides, previous)
		: movedOnto(placement, sides, previous);
	const lines: GuideLine[] = [];
	const tags = new Set<string>();
	for (const { side, guides } of sides)
		for (const guide of guides) {
			const distance = Math.min(
				...anchorsOf(side, snapped).map(
					(anchor) => Math.abs(anchor - guide.position) * side.pixels,
				),
			);
			if (distance < nearPixels) lines.push(guide);
			if (distance < 0.5)
				tags.add(
					side.tag + guide.position.toFixed(8) + (guide.ofCanvas ? ":c" : ":o"),
				);
		}
	return { placement: snapped, lines, tags };
}

type GuidedSide = { side: Side; guides: GuideLine[] };

function movedOnto(
	placement: OverlayPlacement,
	sides: GuidedSide[],
	previous: ReadonlySet<string>,
): OverlayPlacement {
	const moved = { ...placement };
	for (const { side, guides } of sides) {
		const isHeld = [...previous].some((tag) => tag.startsWith(side.tag));
		let nearest = isHeld ? holdPixels : snapPixels;
		let way = 0;
		for (const { position } of guides)
			for (const anchor of anchorsOf(side, placement)) {
				const distance = Math.abs(anchor - position) * side.pixels;
				if (distance >= nearest) continue;
				nearest = distance;
				way = position - anchor;
			}
		moved[side.position] += way;
	}
	return moved;
}

function scaledOnto(
	placement: OverlayPlacement,
	sides: GuidedSide[],
	previous: ReadonlySet<string>,
): OverlayPlacement {
	let nearest = previous.size ? holdPixels : snapPixels;
	let factor = 1;
	for (const { side, guides } of sides) {
		const { start, size } = side.extent(placement);
		const center = start + size / 2;
		for (const { position } of guides) {
			if (position === center) continue;
			const edge = position > center ? start + size : start;
			const distance = Math.abs(edge - position) * side.pixels;
			if (distance >= nearest) continue;
			nearest = distance;
			const target = 2 * Math.abs(position - center);
			factor = target > smallestSize ? target / size : 1;
		}
	}
	return scaledBy(placement, factor);
}

/** Larger or smaller around its centre. */
export function scaledBy(
	placement: OverlayPlacement,
	factor: number,
): OverlayPlacement {
	const { posX, posY, sizeW, sizeH } = placement;
	return {
		...placement,
		posX: posX + (sizeW * (1 - factor)) / 2,
		posY: posY + (sizeH * (1 - factor)) / 2,
		sizeW: sizeW * factor,
		sizeH: sizeH * factor,
	};
}

function sidesOf({ width, height }: Surroundings): Side[] {
	const across = ({ posX, sizeW, sizeH, rotation }: OverlayPlacement) => {
		const size =
			sizeW * Math.abs(Math.cos(rotation)) +
			((sizeH * height) / width) * Math.abs(Math.sin(rotation));
		return { start: posX + (sizeW - size) / 2, size };
	};
	const down = ({ posY, sizeW, sizeH, rotation }: OverlayPlacement) => {
		const size =
			sizeH * Math.abs(Math.cos(rotation)) +
			((sizeW * width) / height) * Math.abs(Math.sin(rotation));
		return { start: posY + (sizeH - size) / 2, size };
	};
	return [
		{
			axis: "vertical",
			tag: "x:",
			pixels: width,
			position: "posX",
			extent: across,
		},
		{
			axis: "horizontal",
			tag: "y:",
			pixels: height,
			position: "posY",
			extent: down,
		},
	];
}

/** The edges and the middle of the canvas, then those of the other overlays. */
function guidesOf(
	side: Side,
	others: readonly OverlayPlacement[],
): GuideLine[] {
	const guides = new Map<string, GuideLine>();
	const add = (position: number, ofCanvas: boolean) =>
		guides.set(`${position} ${ofCanvas}`, {
			axis: side.axis,
			position,
			ofCanvas,
		});
	for (const position of [0, 0.5, 1]) add(position, true);
	for (const other of others)
		for (const position of anchorsOf(side, other)) add(position, false);
	return [...guides.values()];
}

/** Start, middle and end. */
function anchorsOf(side: Side, placement: OverlayPlacement): number[] {
	const { start, size } = side.extent(placement);
	return [start, start + size / 2, start + size];
}
