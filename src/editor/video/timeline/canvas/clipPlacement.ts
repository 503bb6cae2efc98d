import type { ProjectState } from "../../../../project/projectDocument.ts";
import type {
	CanvasTransform,
	TimelineItem,
} from "../../../../project/timelineItem.ts";

export type ClipGuide =
	"centerX" | "centerY" | "leftEdge" | "rightEdge" | "topEdge" | "bottomEdge";

/** How fingers have moved since they came down; pixels, radians. */
export interface Motion {
	x: number;
	y: number;
	/** Where they came down, from the middle of the canvas. */
	from: { x: number; y: number };
	/** With two fingers. */
	pinch?: { scale: number; turn: number };
}

/** The canvas on screen, in pixels, and the clip on it at scale 1. */
export interface ClipSpace {
	width: number;
	height: number;
	/** Fractions of the canvas. */
	clipWidth: number;
	clipHeight: number;
}

const snapPixels = 5;
/** A guide once reached lets go later. */
const holdPixels = 14;
const snapAngle = (5 * Math.PI) / 180;
const quarterTurn = Math.PI / 2;
const clampScale = (scale: number) => Math.min(10, Math.max(0.25, scale));

/** Width by height of what the crop leaves of a clip; 0 when unknown. */
export function croppedSourceAspect(item: TimelineItem): number {
	const { sourceWidth, sourceHeight, canvasTransform: crop } = item;
	if (sourceWidth < 1 || sourceHeight < 1) return 0;
	const width = crop.cropRight - crop.cropLeft;
	const height = crop.cropBottom - crop.cropTop;
	const aspect = sourceWidth / sourceHeight;
	return width > 0 && height > 0 ? (aspect * width) / height : aspect;
}

/** Width by height of a film; not a number while nobody has measured its first media. */
export const canvasAspect = ({
	canvasWidth = 0,
	canvasHeight = 0,
}: Pick<ProjectState, "canvasWidth" | "canvasHeight">): number =>
	canvasWidth / canvasHeight;

/** The canvas with a clip fitted into it. */
export function clipSpace(
	width: number,
	height: number,
	clipAspect: number,
): ClipSpace {
	const relative = clipAspect > 0 ? clipAspect / (width / height) : 1;
	return {
		width,
		height,
		clipWidth: Math.min(1, relative),
		clipHeight: Math.min(1, 1 / relative),
	};
}

/**
 * The scales at which a centred clip that was turned by quarters fits into the canvas, and at
 * which it leaves no part of that free.
 */
export function restScales(space: ClipSpace, rotation = 0) {
	const sides = turnedSize(space, rotation);
	return { fit: 1 / Math.max(...sides), fill: 1 / Math.min(...sides) };
}

/**
 * A clip at rest fills the canvas; any other goes back to fitting into it. What was turned by
 * quarters stays so: people would lie on their sides.
 */
export function fitOrFillTarget(
	from: CanvasTransform,
	space: ClipSpace,
): CanvasTransform {
	const turned = quarterTurns(from.rotation);
	const rotation = turned ?? 0;
	const { fit, fill } = restScales(space, rotation);
	const isAtRest =
		Math.hypot(from.positionX, from.positionY) < 0.01 &&
		Math.abs(from.scale - fit) < 0.01 &&
		turned !== undefined;
	const fills = isAtRest && fill > 1.01 * fit;
	return {
		...from,
		positionX: 0,
		positionY: 0,
		rotation,
		scale: fills ? fill : fit,
		mirrored: fills && from.mirrored,
	};
}

/** Where a clip lies after its fingers moved, and the guides that it snapped to. */
export function placeClip(
	start: CanvasTransform,
	motion: Motion,
	space: ClipSpace,
	held: ReadonlySet<ClipGuide>,
): { transform: CanvasTransform; guides: ReadonlySet<ClipGuide> } {
	const { width, height } = space;
	const { pinch, from } = motion;
	const guides = new Set<ClipGuide>();
	const reaches = (guide: ClipGuide, pixels: number) => {
		const isHit =
			Math.abs(pixels) < (held.has(guide) ? holdPixels : snapPixels);
		if (isHit) guides.add(guide);
		return isHit;
	};

	let scale = pinch ? clampScale(start.scale * pinch.scale) : start.scale;
	let x = start.positionX + motion.x / width;
	let y = start.positionY + motion.y / height;
	if (pinch) {
		const growth = 1 - scale / start.scale;
		x += (from.x / width - start.positionX) * growth;
		y += (from.y / height - start.positionY) * growth;
	}
	if (reaches("centerX", x * width)) x = 0;
	if (reaches("centerY", y * height)) y = 0;

	let rotation = start.rotation + (pinch?.turn ?? 0);
	const upright = Math.round(rotation / quarterTurn) * quarterTurn;
	if (Math.abs(rotation - upright) >= snapAngle)
		return { transform: placed(start, x, y, scale, rotation), guides };
	if (pinch) rotation = upright;

	const [clipWidth, clipHeight] = turnedSize(space, upright);
	if (!pinch) {
		const halfWidth = (clipWidth * scale) / 2;
		const halfHeight = (clipHeight * scale) / 2;
		if (!guides.has("centerX")) {
			const left = halfWidth - 0.5;
			if (reaches("leftEdge", (x - left) * width)) x = left;
			if (reaches("rightEdge", (x + left) * width)) x = -left;
		}
		if (!guides.has("centerY")) {
			const top = halfHeight - 0.5;
			if (reaches("topEdge", (y - top) * height)) y = top;
			if (reaches("bottomEdge", (y + top) * height)) y = -top;
		}
		return { transform: placed(start, x, y, scale, rotation), guides };
	}

	// Sizing snaps when an edge comes to lie on that of the canvas.
	const edges: [ClipGuide, reach: number, clipSize: number, pixels: number][] =
		[
			["leftEdge", x + 0.5, clipWidth, width],
			["rightEdge", 0.5 - x, clipWidth, width],
			["topEdge", y + 0.5, clipHeight, height],
			["bottomEdge", 0.5 - y, clipHeight, height],
		];
	const gap = ([, reach, clipSize, pixels]: (typeof edges)[number]) =>
		Math.abs(reach - (clipSize * scale) / 2) * pixels;
	let nearest = snapPixels;
	let snappedScale = scale;
	for (const edge of edges) {
		const [, reach, clipSize] = edge;
		const target = (reach * 2) / clipSize;
		if (gap(edge) >= nearest || target <= 0.1) continue;
		nearest = gap(edge);
		snappedScale = clampScale(target);
	}
	if (nearest < snapPixels) {
		scale = snappedScale;
		for (const edge of edges) if (gap(edge) < snapPixels) guides.add(edge[0]);
	}
	return { transform: placed(start, x, y, scale, rotation), guides };
}

const placed = (
	start: CanvasTransform,
	positionX: number,
	positionY: number,
	scale: number,
	rotation: number,
): CanvasTransform => ({ ...start, positionX, positionY, scale, rotation });

/** A clip that lies on its side is as wide as it was high. */
export function turnedSize(
	{ width, height, clipWidth, clipHeight }: ClipSpace,
	rotation: number,
): [width: number, height: number] {
	return liesOnSide(rotation)
		? [(clipHeight * height) / width, (clipWidth * width) / height]
		: [clipWidth, clipHeight];
}

/** The quarter turns that a clip was turned by; nothing where it leans. */
export function quarterTurns(rotation: number): number | undefined {
	const upright = Math.round(rotation / quarterTurn) * quarterTurn;
	return Math.abs(rotation - upright) < 0.01 ? upright : undefined;
}

/** Whether a turned clip is rather wide where it was high. */
export const liesOnSide = (rotation: number): boolean =>
	Math.round(rotation / quarterTurn) % 2 !== 0;
