import { thumbnails } from "../../native/thumbnailWorkerPlayer.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import type { ItemStrip } from "./itemStrip.ts";
import { type Stretch, StretchCanvas } from "./stretchCanvas.ts";
import { thumbnailTiles } from "./thumbnailTiles.ts";

/** The pictures of a video, or a photo again and again. */
export class ThumbnailStrip implements ItemStrip {
	readonly #canvas: StretchCanvas;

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
		const look = [
			...[path, pixelsPerSecond, thumbnails.changes, trimStartSec],
			...[contentOffsetSec, speedFactor, speedSegments.length],
		].join();
		this.#canvas.show(seen, near, look, (context, stretch) => {
			for (const tile of thumbnailTiles(item, pixelsPerSecond, size, stretch)) {
				const image = thumbnails.find({ path, ...tile });
				if (image) context.drawImage(image, tile.left, 0, size, size);
			}
		});
		return thumbnailTiles(item, pixelsPerSecond, size, near).map((tile) => ({
			path,
			...tile,
		}));
	}

	rest(): void {
		this.#canvas.rest();
	}
}
