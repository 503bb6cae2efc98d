import type { WantedThumbnail } from "../../../../native/thumbnailWorkerPlayer.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import {
	type TrackGroup,
	trackGroupNames,
	trackGroups,
} from "../../timeline/tracks/trackGroups.ts";
import type { ItemStrip } from "../strips/itemStrip.ts";
import {
	type ItemPlace,
	placeInGroup,
	placeOnMainTrack,
} from "./itemPlaces.ts";

/** What is seen of the timeline, in pixels. */
interface TimelineSight {
	pixelsPerSecond: number;
	/** What has passed the middle of the view. */
	offset: number;
	width: number;
	/** How much beyond both sides is ready to be seen. */
	near: number;
}

export type NearThumbnail = WantedThumbnail & { distance: number };

interface Block {
	element: HTMLElement;
	strip?: ItemStrip | null;
	isNear?: boolean;
	/** As the element has it: writing the same again is not free. */
	left?: number;
	width?: number;
	place?: ItemPlace;
}

/** Strips this far from the view leave their canvases to others. */
const farPixels = 1000;

/** The blocks of all items: puts them in their places and paints what can be seen. */
export class TimelineBlocks {
	readonly #blocks = new Map<string, Block>();

	add(
		clipId: string,
		element: HTMLElement,
		strip?: ItemStrip | null,
	): () => void {
		const block: Block = { element, strip };
		this.#blocks.set(clipId, block);
		return () => {
			strip?.free();
			if (this.#blocks.get(clipId) === block) this.#blocks.delete(clipId);
		};
	}

	elementOf(clipId: string): HTMLElement | undefined {
		return this.#blocks.get(clipId)?.element;
	}

	/** Tells the thumbnails that the rows want, with their distance to the middle. */
	place(
		project: ProjectState,
		focusedGroup: TrackGroup | undefined,
		sight: TimelineSight,
	): NearThumbnail[] {
		const wanted: NearThumbnail[] = [];
		for (const group of trackGroupNames) {
			const items = project[trackGroups[group]];
			const placeOf = placeInGroup(items, focusedGroup === group);
			for (const item of items)
				wanted.push(...this.#place(item, placeOf(item), sight));
		}
		return wanted;
	}

	placeMainClips(clips: readonly TimelineItem[], sight: TimelineSight): void {
		const placeOf = placeOnMainTrack(
			clips.map(({ durationSec }) => durationSec * sight.pixelsPerSecond),
		);
		for (const [index, clip] of clips.entries())
			this.#place(clip, placeOf(index), sight);
	}

	/** Shows the thumbnails that have come. */
	refresh(): void {
		for (const { strip, isNear } of this.#blocks.values())
			if (isNear) strip?.refresh();
	}

	#place(
		item: TimelineItem,
		place: ItemPlace,
		{ pixelsPerSecond, offset, width: sightWidth, near }: TimelineSight,
	) {
		const block = this.#blocks.get(item.clipId);
		if (!block) return [];
		const left = item.startSec * pixelsPerSecond;
		const width = item.durationSec * pixelsPerSecond;
		const middle = offset - left;
		const reach = sightWidth / 2 + near;
		const isWithin = (reach: number, left = 0, width = 0) =>
			offset - reach < left + width && left < offset + reach;
		const isNear = isWithin(reach, left, width);
		// What is far away may stay where it was, unless that is in sight.
		if (isNear || isWithin(reach, block.left, block.width))
			write(block, left, width, place);
		const { strip } = block;
		if (!strip) return [];
		block.isNear = isNear;
		if (!isWithin(sightWidth / 2 + farPixels, left, width)) strip.free();
		if (!isNear) return [];
		const stretch = (beyond: number) => ({
			from: Math.max(0, middle - sightWidth / 2 - beyond),
			to: Math.min(width, middle + sightWidth / 2 + beyond),
		});
		// A short strip is painted once, whole.
		const ready = width < 2 * reach ? { from: 0, to: width } : stretch(near);
		return strip
			.show(item, pixelsPerSecond, stretch(0), ready)
			.map((tile) => ({ ...tile, distance: Math.abs(tile.left - middle) }));
	}
}

function write(
	block: Block,
	left: number,
	width: number,
	place: ItemPlace,
): void {
	const { style, dataset } = block.element;
	if (left !== block.left) style.left = `${left}px`;
	if (width !== block.width) style.width = `${width}px`;
	if (
		place.top !== block.place?.top ||
		place.depth !== block.place.depth ||
		place.stacked !== block.place.stacked
	) {
		style.top = `${place.top}px`;
		style.setProperty("--depth", `${place.depth}`);
		dataset.stacked = place.stacked ?? "";
	}
	const { cut } = place;
	if (
		cut &&
		(cut.left !== block.place?.cut?.left || cut.width !== block.place.cut.width)
	) {
		style.setProperty("--cut-left", `${cut.left}px`);
		style.setProperty("--cut-width", `${cut.width}px`);
	}
	block.left = left;
	block.width = width;
	block.place = place;
}
