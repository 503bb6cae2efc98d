import { thumbnails } from "../../../../native/thumbnailWorkerPlayer.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { drawStanding } from "../../../../ui/standing.ts";
import { navigatorColorScheme } from "../../../../ui/theme/theme.ts";
import { standingOf } from "../../timeline/canvas/clipStanding.ts";
import { mainTrackBottom } from "../../timeline/tracks/trackGroups.ts";
import type { Lateness } from "../stage/clipSlide.ts";
import type { WantedTile } from "./itemStrip.ts";
import { type HeldLength, paintLength } from "./lengthLabel.ts";
import { thumbnailTiles } from "./thumbnailTiles.ts";
import { paintTimeRuler } from "./timeRuler.ts";

const mainTrackHeight = 50;
const mainTrackTop = mainTrackBottom - mainTrackHeight;
/** Lies around the selected clip. */
const frameWidth = 2;
const canvasHeight = mainTrackBottom + frameWidth;
const cornerRadius = 4;
/** What parts two clips. */
const gap = 1;
/** What fingers take to trim the selected clip, as its style sheet has it. */
const edgeWidth = 16;
const edgeRadius = 6;
const gripWidth = 2;
const gripHeight = 12;

/** What the canvas shows; lengths are in pixels. */
export interface MainTrackView {
	clips: readonly TimelineItem[];
	totalSec: number;
	pixelsPerSecond: number;
	/** Where the project starts, from the left of the view. */
	startsAt: number;
	width: number;
	/** The clips lie this much later than the ruler says. */
	shiftSec: number;
	/** Of clips that slide to their places. */
	lateness?: Lateness;
	selectedId?: string;
	/** Fingers stretch the clips: the edges of the selected one go along. */
	isStretched: boolean;
	/** That of an item whose edge a finger drags. */
	length?: HeldLength;
}

/**
 * The ruler and the pictures of the main clips. They are painted anew for each frame: that
 * is quicker than moving parts of the page, which the browser puts together anew.
 */
export class MainTrackCanvas {
	readonly #context: CanvasRenderingContext2D;

	constructor(
		private readonly canvas: HTMLCanvasElement,
		private readonly pathOf: (clip: TimelineItem) => string,
	) {
		this.#context = canvas.getContext("2d") as CanvasRenderingContext2D;
	}

	paint(view: MainTrackView): void {
		const context = this.#context;
		const scale = devicePixelRatio;
		const width = Math.ceil(view.width * scale);
		if (this.canvas.width !== width) {
			this.canvas.width = width;
			this.canvas.height = canvasHeight * scale;
			this.canvas.style.width = `${width / scale}px`;
			this.canvas.style.height = `${canvasHeight}px`;
		}
		context.setTransform(scale, 0, 0, scale, 0, 0);
		context.clearRect(0, 0, view.width, canvasHeight);
		paintTimeRuler(context, {
			...view,
			color: navigatorColorScheme().onPrimaryVariant,
		});
		const corners = new Path2D();
		let selected: ClipPlace | undefined;
		for (const place of clipsIn(view)) {
			this.#paintClip(place, view);
			if (place.clip.clipId === view.selectedId) selected = place;
			else addCorners(corners, place.left, place.right);
		}
		context.globalCompositeOperation = "destination-out";
		context.fill(corners);
		context.globalCompositeOperation = "source-over";
		if (selected) this.#paintFrame(selected);
		if (selected && view.isStretched) this.#paintEdges(selected);
		if (view.length) paintLength(context, view.length);
	}

	/** The thumbnails up to `near` pixels beyond the view, with their distance to its middle. */
	wanted(view: MainTrackView, near: number) {
		const { pixelsPerSecond } = view;
		const wide = {
			...view,
			startsAt: view.startsAt + near,
			width: view.width + 2 * near,
		};
		return clipsIn(wide).flatMap(({ clip, left, right }) =>
			this.#tilesOf(clip, pixelsPerSecond, {
				from: Math.max(0, -left),
				to: Math.min(right, wide.width) - left,
			}).map((tile) => ({
				...tile,
				distance: Math.abs(left + tile.left - wide.width / 2),
			})),
		);
	}

	#paintClip({ clip, left, right }: ClipPlace, view: MainTrackView): void {
		const context = this.#context;
		const size = mainTrackHeight;
		const from = Math.max(0, left);
		const to = Math.min(right, view.width);
		const stretch = { from: from - left, to: to - left };
		const standing = standingOf(clip);
		for (const tile of this.#tilesOf(clip, view.pixelsPerSecond, stretch)) {
			const tileLeft = onPixel(left + tile.left);
			const x = Math.max(tileLeft, from);
			const wide = Math.min(onPixel(left + tile.left + size), to) - x;
			if (wide <= 0) continue;
			const picture = thumbnails.find(tile) ?? thumbnails.findNearest(tile);
			if (picture) {
				context.save();
				if (wide < size) {
					context.beginPath();
					context.rect(x, mainTrackTop, wide, size);
					context.clip();
				}
				drawStanding(context, picture, standing, {
					left: tileLeft,
					top: mainTrackTop,
					width: size,
					height: size,
				});
				context.restore();
				continue;
			}
			context.fillStyle = navigatorColorScheme().surfaceTone2;
			context.fillRect(x, mainTrackTop, wide, size);
		}
	}

	#paintFrame({ left, right }: ClipPlace): void {
		const context = this.#context;
		context.strokeStyle = navigatorColorScheme().onPrimary;
		context.lineWidth = frameWidth;
		context.strokeRect(
			left - frameWidth / 2,
			mainTrackTop - frameWidth / 2,
			right - left + frameWidth,
			mainTrackHeight + frameWidth,
		);
	}

	#paintEdges({ left, right }: ClipPlace): void {
		const context = this.#context;
		const { onPrimary, surface } = navigatorColorScheme();
		const top = mainTrackTop - frameWidth;
		const height = mainTrackHeight + 2 * frameWidth;
		const radius = edgeRadius;
		const starts = [left - edgeWidth, right] as const;
		context.fillStyle = onPrimary;
		context.beginPath();
		context.roundRect(starts[0], top, edgeWidth, height, [
			radius,
			0,
			0,
			radius,
		]);
		context.roundRect(starts[1], top, edgeWidth, height, [
			0,
			radius,
			radius,
			0,
		]);
		context.fill();
		context.fillStyle = surface;
		context.beginPath();
		for (const start of starts) {
			const x = start + (edgeWidth - gripWidth) / 2;
			const y = top + (height - gripHeight) / 2;
			context.roundRect(x, y, gripWidth, gripHeight, 1);
		}
		context.fill();
	}

	#tilesOf(
		clip: TimelineItem,
		pixelsPerSecond: number,
		stretch: { from: number; to: number },
	): WantedTile[] {
		const path = this.pathOf(clip);
		return thumbnailTiles(clip, pixelsPerSecond, mainTrackHeight, stretch).map(
			(tile) => ({ path, ...tile }),
		);
	}
}

interface ClipPlace {
	clip: TimelineItem;
	left: number;
	right: number;
}

/** The clips in view. */
function clipsIn({
	clips,
	pixelsPerSecond,
	startsAt,
	width,
	shiftSec,
	lateness,
	selectedId,
}: MainTrackView): ClipPlace[] {
	const xOf = ({ clipId }: TimelineItem, timeSec: number) => {
		const lateSec = shiftSec + (lateness?.get(clipId) ?? 0);
		return startsAt + (timeSec + lateSec) * pixelsPerSecond;
	};
	const seen = clips.filter(
		(clip) =>
			xOf(clip, itemEndSec(clip)) > 0 && xOf(clip, clip.startSec) < width,
	);
	return seen.map((clip) => {
		// The frame of the selected one closes the gap.
		const parted = clip.clipId === selectedId ? 0 : gap;
		return {
			clip,
			left: onPixel(xOf(clip, clip.startSec)),
			right: onPixel(xOf(clip, itemEndSec(clip))) - parted,
		};
	});
}

/** Pictures on whole pixels are drawn fastest, and sharp. */
function onPixel(x: number): number {
	return Math.round(x * devicePixelRatio) / devicePixelRatio;
}

/** What is missing of a square's corners when they are round. */
function addCorners(path: Path2D, left: number, right: number): void {
	const top = mainTrackTop;
	const bottom = mainTrackBottom;
	for (const [x, wayX] of [
		[left, 1],
		[right, -1],
	] as const)
		for (const [y, wayY] of [
			[top, 1],
			[bottom, -1],
		] as const) {
			const inX = x + wayX * cornerRadius;
			const inY = y + wayY * cornerRadius;
			path.moveTo(x, y);
			path.lineTo(inX, y);
			path.quadraticCurveTo(x, y, x, inY);
			path.closePath();
		}
}
