import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import type { OpenProject } from "../film/openProject.ts";
import { moveCaption } from "../timeline/edits/moveCaption.ts";
import {
	dropItem,
	type ItemMove,
	moveItem,
	stepItemLane,
} from "../timeline/edits/moveItem.ts";
import {
	type ItemTrim,
	trimItemEnd,
	trimItemStart,
} from "../timeline/edits/trimItem.ts";
import { followMainTrack } from "../timeline/goesAlong/followMainTrack.ts";
import { mergeChanges } from "../timeline/mergeChanges.ts";
import type { TimelineView } from "../timeline/tracks/snapping.ts";

export interface ItemDragOptions {
	/** Items of a collapsed group may lie over each other. */
	isGroupCollapsed?: boolean;
	/** A key moves it, which nothing may attract: the next step would bring it back. */
	isByKey?: boolean;
}

/** Fine enough for steps of a key, whatever the timeline shows. */
const keyPixelsPerSecond = 1000;

/**
 * An item under the user's finger on the timeline. Every step is worked out from where
 * the drag began, so going out and in again loses nothing; `end` makes it an undo step.
 */
export class ItemDrag {
	/** Where the drag began, and the same with the item in the lane it has reached. */
	#origin: ProjectState;
	#start: ProjectState;
	/** What the timeline and the picture show; all others see the project when it ends. */
	#shown: ProjectState;
	#project: ProjectState;
	#move?: ItemMove;

	constructor(
		private readonly session: OpenProject,
		readonly clipId: string,
		private readonly options: ItemDragOptions = {},
	) {
		this.#project = session.project.value;
		this.#origin = this.#start = this.#shown = this.#project;
	}

	get #view(): TimelineView {
		const { view } = this.session;
		if (!this.options.isByKey) return view;
		return { ...view, pixelsPerSecond: keyPixelsPerSecond };
	}

	moveTo(startSec: number): ItemMove {
		this.#keepOthersChanges();
		const { clipId, options } = this;
		return this.#showMove(
			moveItem(this.#start, clipId, startSec, this.#view, options),
		);
	}

	/** Moves one of the captions that the item holds. */
	moveCaptionTo(overlayId: string, startSec: number): ItemMove {
		this.#keepOthersChanges();
		return this.#showMove(
			moveCaption(this.#start, this.clipId, overlayId, startSec, this.#view),
		);
	}

	/** One free lane up (-1) or down (1). */
	stepLane(step: 1 | -1): void {
		this.#keepOthersChanges();
		const project = stepItemLane(this.#shown, this.clipId, step);
		const item = findItem(project, this.clipId)?.item;
		if (project === this.#shown || !item) return;
		const { rowIndex } = item;
		this.#start = changeItem(this.#start, this.clipId, (before) => ({
			...before,
			rowIndex,
		}));
		this.#move = { project, overlaps: false };
		this.#show(project);
	}

	trimStartTo(startSec: number): ItemTrim {
		return this.#trim(trimItemStart, startSec);
	}

	trimEndTo(endSec: number): ItemTrim {
		return this.#trim(trimItemEnd, endSec);
	}

	/** Lets go: an item dropped onto another one goes back, linked items follow. */
	end(): Promise<void> {
		this.#keepOthersChanges();
		const origin = this.#origin;
		const shown = this.#shown;
		const move = this.#move;
		return this.session.edit(undefined, () => {
			if (move) return dropItem(origin, move, this.clipId);
			return shown.videoClips === origin.videoClips
				? dropItem(origin, { project: shown, overlaps: false }, this.clipId)
				: followMainTrack(origin, shown, this.clipId);
		});
	}

	#trim(trim: typeof trimItemEnd, timeSec: number): ItemTrim {
		this.#keepOthersChanges();
		const { clipId, options } = this;
		const result = trim(this.#start, clipId, timeSec, this.#view, options);
		this.#show(result.project);
		return result;
	}

	#showMove(move: ItemMove): ItemMove {
		this.#move = move;
		this.#show(move.project);
		return move;
	}

	#show(project: ProjectState): void {
		// The main track reaches the picture as a whole, when somebody asks for that.
		const isOnPicture = project.videoClips === this.#project.videoClips;
		this.session.touch(() => project, { isOnPicture });
		this.#shown = project;
	}

	/** Something else may arrive in the middle of a drag; it belongs to its start then. */
	#keepOthersChanges(): void {
		const before = this.#project;
		const now = this.session.project.value;
		if (now === before) return;
		const rebased = (state: ProjectState) => mergeChanges(state, before, now);
		this.#origin = rebased(this.#origin);
		this.#start = rebased(this.#start);
		this.#shown = rebased(this.#shown);
		if (this.#move) this.#move = { ...this.#move, project: this.#shown };
		this.#project = now;
	}
}
