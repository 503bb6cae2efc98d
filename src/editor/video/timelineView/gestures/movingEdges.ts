import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { MovingLayer } from "../movingLayer.ts";

/**
 * The edges of a main clip while fingers change how long it looks: they move alone, and
 * its block follows when the fingers let go.
 */
export class MovingEdges {
	readonly #edges: readonly { layer: MovingLayer; isStart: boolean }[];

	constructor(
		private readonly clipId: string,
		block: HTMLElement,
		/** Where the block lies and stays, in pixels. */
		private readonly resting: { left: number; right: number },
	) {
		this.#edges = [...block.querySelectorAll<HTMLElement>("[data-edge]")].map(
			(edge) => ({
				layer: new MovingLayer(edge),
				isStart: edge.dataset.edge === "start",
			}),
		);
	}

	follow(clips: readonly TimelineItem[], pixelsPerSecond: number): void {
		const clip = clips.find(({ clipId }) => clipId === this.clipId);
		if (!clip) return;
		const start = clip.startSec * pixelsPerSecond - this.resting.left;
		const end = itemEndSec(clip) * pixelsPerSecond - this.resting.right;
		for (const { layer, isStart } of this.#edges)
			layer.moveTo(isStart ? start : end);
	}

	close(): void {
		for (const { layer } of this.#edges) layer.close();
	}
}
