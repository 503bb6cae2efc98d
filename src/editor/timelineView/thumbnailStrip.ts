/*
 * Paints a clip as a row of square pictures on a StretchCanvas. A repaint fills each tile with the
 * nearest picture at hand and lists it as missing; refresh then draws the proper pictures over
 * these as they become available. The tiles returned by show tell the caller what to load.
 */
import { thumbnails } from "../../native/thumbnailWorkerPlayer.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import type { ItemStrip, WantedTile } from "./itemStrip.ts";
import { pixelRatio, type Stretch, StretchCanvas } from "./stretchCanvas.ts";
import { thumbnailTiles } from "./thumbnailTiles.ts";

/** The pictures of a video, or a photo again and again. */
export class ThumbnailStrip implements ItemStrip {
	readonly #canvas: StretchCanvas;
	/** Painted tiles that still show another picture, or none. */
	#missing: WantedTile[] = [];

	constructor(
		canvas: HTMLCanvasElement,
		private readonly size: number,
		private readonly pathOf: (item: TimelineItem) => string,
	) {
		this.#canvas = new StretchCanvas(canvas, size);
	}

	show(
		item: TimelineItem,
		pixelsPerSecond: number,
		seen: Stretch,
		near: Stretch,
	) {
		const { size } = this;
		const path = this.pathOf(item);
		const { trimStartSec, contentOffsetSec, speedFactor, speedSegments } = item;
		// A change in any of these values forces a repaint, even where the canvas already covers
		// the view.
		const look = [
			...[path, pixelsPerSecond, trimStartSec, contentOffsetSec],
			...[speedFactor, speedSegments.length],
		].join();
		const tilesIn = (stretch: Stretch) =>
			thumbnailTiles(item, pixelsPerSecond, size, stretch).map((tile) => ({
				path,
				...tile,
			}));
		this.#canvas.show(seen, near, look, (context, stretch) => {
			// Runs just when the canvas repaints, and replaces the list, so that no tile of an
			// earlier painting is drawn at its old place.
			this.#missing = tilesIn(stretch);
			for (const tile of this.#missing) {
				const standIn = thumbnails.findNearest(tile);
				if (standIn) this.#paint(context, tile, standIn);
			}
		});
		this.refresh();
		// These are all tiles near the view, including those that already have their picture.
		return tilesIn(near);
	}

	refresh(): void {
		const found = this.#missing.flatMap((tile) => {
			const image = thumbnails.find(tile);
			return image ? [{ tile, image }] : [];
		});
		if (!found.length) return;
		this.#missing = this.#missing.filter(
			(tile) => !found.some((it) => it.tile === tile),
		);
		this.#canvas.add((context) => {
			for (const { tile, image } of found) this.#paint(context, tile, image);
		});
	}

	#paint(
		context: CanvasRenderingContext2D,
		{ left }: WantedTile,
		image: ImageBitmap,
	): void {
		const { size } = this;
		// Pictures on whole pixels are drawn fastest, and sharp.
		const x = Math.round(left * pixelRatio) / pixelRatio;
		// With a ratio of 2, a left of 10.3 becomes 21 / 2 = 10.5.
		context.drawImage(image, x, 0, size, size);
	}

	free(): void {
		this.#canvas.free();
	}
}
