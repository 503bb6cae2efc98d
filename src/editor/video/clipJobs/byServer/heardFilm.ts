import { sourceOffsetAt } from "../../../../../engine/render/timeMap.ts";
import type {
	ProjectDocument,
	ProjectState,
} from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";

/** What is known of a film that was heard. */
interface Heard {
	/** The clips that may show it. */
	clipIds: readonly string[];
	/** The film and those that were made of it, with where in it they begin, in seconds. */
	begins: Readonly<Record<string, number>>;
}

/** A clip that shows a film that was heard, or one that was made of it since. */
interface Speaking {
	clip: TimelineItem;
	/** Where the clip's film begins in the one that was heard, in seconds. */
	beginSec: number;
}

/**
 * Finds a film again that somebody speaks in: other work may have made new films of it
 * meanwhile, also of a part only, and given what lies around that clips of their own.
 */
export class HeardFilm {
	readonly #clipIds: Set<string>;
	readonly #begins: Map<string | undefined, number>;

	constructor(
		{ clipIds, begins }: Heard,
		steps: readonly ProjectDocument[],
		/** Tells one film from the other. */
		private readonly filmOf: (clip: TimelineItem) => string | undefined,
	) {
		this.#clipIds = new Set(clipIds);
		this.#begins = new Map(Object.entries(begins));
		for (const [at, step] of steps.entries())
			if (step.description?.startsWith("process "))
				this.#followWork(steps[at - 1], step);
	}

	/** With what the steps have told: they are forgotten one day. */
	get known(): Heard {
		return {
			clipIds: [...this.#clipIds],
			begins: Object.fromEntries(this.#begins),
		};
	}

	in(project: ProjectState): Speaking[] {
		return speakersIn(project).flatMap((clip) => {
			const beginSec = this.#begins.get(this.filmOf(clip));
			const isMeant = beginSec !== undefined && this.#clipIds.has(clip.clipId);
			return isMeant ? { clip, beginSec } : [];
		});
	}

	#followWork(before: ProjectState | undefined, after: ProjectState): void {
		const spoke = before ? this.in(before) : [];
		if (!spoke.length) return;
		for (const clip of speakersIn(after)) {
			const { clipId, startSec } = clip;
			const film = this.filmOf(clip);
			const old = spoke.find(({ clip }) => clip.clipId === clipId);
			if (old && film && !this.#begins.has(film)) {
				// What was seen at this moment still is.
				const played = startSec - old.clip.startSec;
				const shownSec = firstSec(old.clip) + sourceOffsetAt(old.clip, played);
				this.#begins.set(film, old.beginSec + shownSec - firstSec(clip));
			}
			const isNew = () =>
				!(before && speakersIn(before).some((clip) => clip.clipId === clipId));
			if (this.#begins.has(film) && isNew()) this.#clipIds.add(clipId);
		}
	}
}

const speakersIn = ({ videoClips, videoOverlayClips }: ProjectState) => [
	...videoClips,
	...videoOverlayClips,
];

const firstSec = ({ contentOffsetSec, trimStartSec }: TimelineItem) =>
	contentOffsetSec + trimStartSec;
