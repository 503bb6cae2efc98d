import {
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import type { OpenProject } from "../film/openProject.ts";
import { nearestStep } from "./filmSteps.ts";

/** A clip with all that is cut off or copied from it from now on. */
export class Pieces {
	readonly #ids: Set<string>;
	#seen: number;

	constructor(
		private readonly session: OpenProject,
		clipIds: readonly string[],
	) {
		this.#ids = new Set(clipIds);
		this.#seen = session.copiedClips.length;
	}

	get ids(): string[] {
		const { copiedClips } = this.session;
		for (const { clipId, from } of copiedClips.slice(this.#seen))
			if (this.#ids.has(from)) this.#ids.add(clipId);
		this.#seen = copiedClips.length;
		return [...this.#ids];
	}

	/** Other work may have cut the clip, too. */
	add(clipIds: readonly string[]): void {
		for (const id of clipIds) this.#ids.add(id);
	}

	/** Those that are there now, as they are now; once all were deleted, as they were last. */
	get items(): TimelineItem[] {
		const now = this.itemsIn(this.session.project.value);
		const last = this.session.steps.snapshots[this.lastStep];
		return now.length || !last ? now : this.itemsIn(last);
	}

	/** Where all of them were deleted: the step that an undo finds them in. */
	get lastStep(): number {
		return nearestStep(
			this.session.steps,
			(step) => this.itemsIn(step).length > 0,
		);
	}

	/** Those that an undo has taken back, as a redo would bring them. */
	get itemsAhead(): TimelineItem[] {
		const { snapshots, historyIndex } = this.session.steps;
		return snapshots
			.slice(historyIndex + 1)
			.flatMap((step) => this.itemsIn(step));
	}

	private itemsIn(project: ProjectState): TimelineItem[] {
		return this.ids.flatMap((id) => findItem(project, id)?.item ?? []);
	}

	/** Calls back after each new piece; returns what ends that. */
	onMore(tell: () => void): () => void {
		let count = this.#ids.size;
		return this.session.project.listen(() => {
			if (this.ids.length === count) return;
			count = this.#ids.size;
			tell();
		});
	}
}
