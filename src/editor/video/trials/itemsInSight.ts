import { ValueNotifier } from "../../../platform/notifier.ts";
import {
	changeItem,
	findItem,
	type TrackName,
} from "../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import type { OpenProject } from "../film/openProject.ts";

/** Times that differ by less are the same. */
const roundingSec = 0.001;

/**
 * The items that an open panel works on: the one that was selected, and new ones over
 * other parts of the film. What is changed must be seen, so it is always the one at the
 * playhead; a preview that plays does not count as moving it.
 */
export class ItemsInSight {
	/** `now` for views, while `follow` keeps it up to date. */
	readonly clipId: ValueNotifier<string>;
	/** As it was when the panel opened. */
	readonly #selected?: TimelineItem;
	/** The latest last. */
	readonly #added: string[] = [];

	constructor(
		private readonly session: OpenProject,
		private readonly track: TrackName,
		isMeant: (item: TimelineItem) => boolean,
	) {
		const { selectedItem: item } = session;
		if (item && session.project.value[track].includes(item) && isMeant(item))
			this.#selected = item;
		this.clipId = new ValueNotifier(this.now);
	}

	/** Keeps `clipId` up to date until the result is called. */
	follow(): () => void {
		const { playback, project } = this.session;
		const look = () => {
			this.clipId.value = this.now;
		};
		look();
		const endings = [playback.playhead, project].map((it) => it.listen(look));
		return () => {
			for (const end of endings) end();
		};
	}

	/** Whether the one in sight was there before. */
	get isSelected(): boolean {
		return this.now === this.#selected?.clipId;
	}

	/** Notes an item that has just been laid over what is in sight. */
	add(clipId: string): void {
		this.#added.push(clipId);
		this.clipId.value = clipId;
	}

	/** The one in sight goes back to what it was, and a new one away. */
	takeBack(): void {
		const { session, track, now: clipId } = this;
		const before = this.#selected;
		const at = this.#added.indexOf(clipId);
		if (at >= 0) this.#added.splice(at, 1);
		session.change((project) =>
			at < 0 && before
				? changeItem(project, clipId, () => before)
				: {
						...project,
						[track]: project[track].filter((item) => item.clipId !== clipId),
					},
		);
		const isAsBefore = !before || session.project.value[track].includes(before);
		// Then there is nothing to keep.
		if (isAsBefore && !this.#added.length) session.tryOut((project) => project);
		this.clipId.value = this.now;
	}

	/** The id of the one to be changed; "" where there is none yet. */
	get now(): string {
		const { project, playback, pixelsPerSecond, durationSec } = this.session;
		// At the film's end its last picture is in sight.
		const timeSec = Math.min(playback.chosenSec, durationSec - 2 * roundingSec);
		const ids = [this.#selected?.clipId ?? "", ...this.#added];
		const findAt = (earlySec: number) =>
			ids.findLast((id) => {
				const item = findItem(project.value, id)?.item;
				return (
					item &&
					item.startSec <= timeSec + earlySec &&
					timeSec < itemEndSec(item) - roundingSec
				);
			});
		// New ones begin on a whole pixel, perhaps right behind the playhead.
		return findAt(roundingSec) ?? findAt(1 / pixelsPerSecond) ?? "";
	}
}
