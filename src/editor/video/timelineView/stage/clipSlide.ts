import type { TimelineItem } from "../../../../project/timelineItem.ts";

type Clips = readonly TimelineItem[];

const slideMs = 300;
const easeOut = "cubic-bezier(0, 0, 0.58, 1)";

/** How much later than they are clips are still seen, in seconds. */
export type Lateness = ReadonlyMap<string, number>;

/** Other media has come into a clip: those behind it slide to their places. */
export class ClipSlide {
	#way: Lateness = new Map();
	/** Of one of the blocks, which the browser moves: what is painted keeps to it. */
	#clock?: Animation;

	constructor(private readonly paint: () => void) {}

	begin(
		before: Clips,
		now: Clips,
		pixelsPerSecond: number,
		elementOf: (clipId: string) => HTMLElement | undefined,
	): void {
		const way = wayOf(before, now);
		if (!way.size || matchMedia("(prefers-reduced-motion: reduce)").matches)
			return;
		this.end();
		this.#way = way;
		for (const [clipId, seconds] of way) {
			const from = `translateX(${seconds * pixelsPerSecond}px)`;
			this.#clock = elementOf(clipId)?.animate(
				{ transform: [from, "none"] },
				{ duration: slideMs, easing: easeOut },
			);
		}
		const clock = this.#clock;
		const next = () => {
			if (clock !== this.#clock) return;
			if (clock?.playState !== "running") this.#clock = undefined;
			this.paint();
			if (this.#clock) requestAnimationFrame(next);
		};
		requestAnimationFrame(next);
	}

	/** They are where they belong. */
	end(): void {
		this.#clock = undefined;
	}

	get lateness(): Lateness | undefined {
		const share = this.#clock?.effect?.getComputedTiming().progress;
		if (typeof share !== "number") return undefined;
		return new Map(
			[...this.#way].map(([clipId, way]) => [clipId, way * (1 - share)]),
		);
	}
}

const sameSec = 0.001;

/** Which clips begin elsewhere because one before them shows other media. */
export function wayOf(before: Clips, now: Clips): Lateness {
	const way = new Map<string, number>();
	const isSame = (clip: TimelineItem, at: number) =>
		clip.clipId === before[at]?.clipId;
	const isOther = (clip: TimelineItem, at: number) =>
		clip.activeVersion !== before[at]?.activeVersion;
	if (before.length !== now.length || !now.every(isSame) || !now.some(isOther))
		return way;
	for (const [at, { clipId, startSec }] of now.entries()) {
		const seconds = (before[at]?.startSec ?? startSec) - startSec;
		if (Math.abs(seconds) > sameSec) way.set(clipId, seconds);
	}
	return way;
}
