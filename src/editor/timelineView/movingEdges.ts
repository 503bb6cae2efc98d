import { itemEndSec, type TimelineItem } from "../../project/timelineItem.ts";
import { MovingLayer } from "./movingLayer.ts";

/**
 * The edges of a main clip while one of them is dragged: they move, and the block that
 * they belong to gets its new length only when the finger lets go.
 */
export class MovingEdges {
	readonly #edges: readonly { layer: MovingLayer; isStart: boolean }[];

	constructor(
		block: HTMLElement,
		/** The clip as its block shows it. */
		private readonly shown: TimelineItem,
	) {
		this.#edges = [...block.querySelectorAll<HTMLElement>("[data-edge]")].map(
			(edge) => ({
				layer: new MovingLayer(edge),
				isStart: edge.dataset.edge === "start",
			}),
		);
	}

	clipIn(clips: readonly TimelineItem[]): TimelineItem | undefined {
		return clips.find(({ clipId }) => clipId === this.shown.clipId);
	}

	follow(clip: TimelineItem, pixelsPerSecond: number): void {
		const { shown } = this;
		const start = clip.startSec - shown.startSec;
		const end = itemEndSec(clip) - itemEndSec(shown);
		for (const { layer, isStart } of this.#edges)
			layer.moveTo((isStart ? start : end) * pixelsPerSecond);
	}

	close(): void {
		for (const { layer } of this.#edges) layer.close();
	}
}
