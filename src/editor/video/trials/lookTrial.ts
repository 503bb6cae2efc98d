import { ValueNotifier } from "../../../platform/notifier.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { effectContents } from "../../looks/effectContents.ts";
import { setItemValues } from "../session/itemValues.ts";
import type { OpenProject } from "../session/openProject.ts";
import type { TimelineView } from "../timeline/snapping.ts";

/** What tells colour filters from effects. */
export interface LookKind {
	track: "filterClips" | "effectClips";
	series: "filter" | "effect";
	/** Where projects keep such a file, by its name. */
	folder: string;
	add: (
		project: ProjectState,
		look: Look & Pick<TimelineItem, "clipId" | "filterIntensity">,
		view: TimelineView,
	) => ProjectState;
	/** It changes with time: a choice plays it. */
	moves?: boolean;
}

interface Look {
	label: string;
	effectFilePath: string;
}

const playedSec = 3;

/** The next look is as strong as the one that was set last. */
const lastStrength = new WeakMap<OpenProject, number>();

/** Filters or effects as they are tried out: on the selected item, else on new ones. */
export class LookTrial {
	/** The item that the last choice changed; "" at first. */
	readonly clipId: ValueNotifier<string>;
	readonly #adjusted?: string;
	readonly #added = new Set<string>();

	constructor(
		private readonly session: OpenProject,
		private readonly kind: LookKind,
	) {
		const id = session.selectedId.value ?? "";
		const isAdjusted = this.#find(id)?.track === kind.track;
		this.#adjusted = isAdjusted ? id : undefined;
		this.clipId = new ValueNotifier(this.#adjusted ?? "");
	}

	/** Whether it works on an item that was there before. */
	get adjusts(): boolean {
		return this.#adjusted !== undefined;
	}

	/** Shows the look of a file, unless another one was chosen until it was loaded. */
	async choose(
		path: string,
		label: string,
		signal?: AbortSignal,
	): Promise<void> {
		await effectContents.load([path]);
		if (signal?.aborted) return;
		if (!effectContents.lut(path) && !effectContents.text(path))
			throw new Error(`${path} holds no look`);
		const { session, kind } = this;
		const effectFilePath = kind.folder + path.slice(path.lastIndexOf("/") + 1);
		const look = { label, effectFilePath };
		const clipId = this.#itemInSight() ?? session.takeId(kind.series);
		const filterIntensity = lastStrength.get(session) ?? 100;
		session.change((project) =>
			findItem(project, clipId)
				? changeItem(project, clipId, (item) => ({ ...item, ...look }))
				: kind.add(project, { clipId, filterIntensity, ...look }, session.view),
		);
		if (clipId !== this.#adjusted) this.#added.add(clipId);
		this.clipId.value = clipId;
		if (kind.moves) await this.#play();
	}

	/** The item in sight goes back to what it was, and a new one away. */
	async takeBack(): Promise<void> {
		const { session, kind } = this;
		await session.playback.stopPreviewPlayback({ restorePlayhead: true });
		const clipId = this.clipId.value;
		this.#added.delete(clipId);
		if (!this.#added.size) {
			session.tryOut((project) => project);
			return;
		}
		const isOther = (item: TimelineItem) => item.clipId !== clipId;
		session.change((project) => ({
			...project,
			[kind.track]: project[kind.track].filter(isOther),
		}));
	}

	/** `isHeld`: by a finger that only the picture follows. */
	setStrength(intensity: number, { isHeld }: { isHeld: boolean }): void {
		const { session } = this;
		const view = session.chosenView;
		const change = (project: ProjectState) =>
			setItemValues(project, this.clipId.value, { intensity }, view);
		if (isHeld) {
			session.touch(change);
			return;
		}
		lastStrength.set(session, intensity);
		session.change(change);
	}

	/**
	 * A choice must be seen: where the playhead has left the item of the last one, it makes
	 * another.
	 */
	#itemInSight(): string | undefined {
		if (this.#adjusted) return this.#adjusted;
		const { playhead, isPlaying } = this.session.playback;
		const item = this.#find(this.clipId.value)?.item;
		const isInSight =
			item &&
			item.startSec <= playhead.value &&
			playhead.value <= itemEndSec(item);
		return isInSight || (item && isPlaying.value) ? item.clipId : undefined;
	}

	async #play(): Promise<void> {
		const item = this.#find(this.clipId.value)?.item;
		if (!item) return;
		const length = Math.min(playedSec, item.durationSec);
		await this.session.playback.playPreviewRange(item.startSec, length);
	}

	#find(clipId: string) {
		return findItem(this.session.project.value, clipId);
	}
}
