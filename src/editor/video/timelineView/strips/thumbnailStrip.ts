import { upright } from "../../../../../engine/protocol/standing.ts";
import { thumbnails } from "../../../../native/thumbnailWorkerPlayer.ts";
import type {
	SpeedSegment,
	TimelineItem,
} from "../../../../project/timelineItem.ts";
import { drawStanding } from "../../../../ui/standing.ts";
import { standingOf } from "../../timeline/canvas/clipStanding.ts";
import type { ItemStrip, WantedTile } from "./itemStrip.ts";
import { pixelRatio, type Stretch, StretchCanvas } from "./stretchCanvas.ts";
import { thumbnailTiles } from "./thumbnailTiles.ts";

/** The pictures of a video, or a photo again and again. */
export class ThumbnailStrip implements ItemStrip {
	readonly #canvas: StretchCanvas;
	#standing = upright;
	/** Painted tiles that still show another picture, or none. */
	#missing: WantedTile[] = [];
	/** Those of them that show nothing. */
	#blank = new Set<WantedTile>();

	constructor(
		place: HTMLElement,
		private readonly size: number,
		private readonly pathOf: (item: TimelineItem) => string,
	) {
		this.#canvas = new StretchCanvas(place, size);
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
		this.#standing = standingOf(item);
		const look = [
			...[path, pixelsPerSecond, trimStartSec, contentOffsetSec],
			...[speedFactor, ...speedSegments.map(speedUntil)],
			...[this.#standing.turns, this.#standing.isMirrored],
		].join();
		const tilesIn = (stretch: Stretch) =>
			thumbnailTiles(item, pixelsPerSecond, size, stretch).map((tile) => ({
				path,
				...tile,
			}));
		this.#canvas.show(seen, near, look, (_, stretch) => {
			this.#missing = tilesIn(stretch);
			this.#blank = new Set(this.#missing);
		});
		this.refresh();
		return tilesIn(near);
	}

	/** Puts the right pictures in as they come, and until then what is nearest to them. */
	refresh(): void {
		const pictures = this.#missing.flatMap((tile) => {
			const right = thumbnails.find(tile);
			const isBlank = this.#blank.has(tile);
			const image = right ?? (isBlank && thumbnails.findNearest(tile));
			return image ? [{ tile, image, isRight: right !== undefined }] : [];
		});
		if (!pictures.length) return;
		this.#canvas.add((context) => {
			for (const { tile, image } of pictures) this.#paint(context, tile, image);
		});
		const right = new Set(pictures.map((it) => it.isRight && it.tile));
		for (const { tile } of pictures) this.#blank.delete(tile);
		this.#missing = this.#missing.filter((tile) => !right.has(tile));
	}

	#paint(
		context: CanvasRenderingContext2D,
		{ left }: WantedTile,
		image: ImageBitmap,
	): void {
		const { size } = this;
		// Pictures on whole pixels are drawn fastest, and sharp.
		const x = Math.round(left * pixelRatio) / pixelRatio;
		const place = { left: x, top: 0, width: size, height: size };
		drawStanding(context, image, this.#standing, place);
	}

	free(): void {
		this.#canvas.free();
	}
}

/** The last speed goes on for as long as the item does. */
const speedUntil = (
	{ speed, sourceEndSec }: SpeedSegment,
	index: number,
	{ length }: readonly SpeedSegment[],
) => (index < length - 1 ? `${speed} ${sourceEndSec}` : speed);
