import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { datedName } from "../../looks/datedLook.ts";
import { effectContents } from "../../looks/effectContents.ts";
import type { OpenProject } from "../film/openProject.ts";
import { setItemValues } from "../timeline/keyframes/valuesAtPlayhead.ts";
import type { TimelineView } from "../timeline/tracks/snapping.ts";
import { ItemsInSight } from "./itemsInSight.ts";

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
	readonly items: ItemsInSight;

	constructor(
		private readonly session: OpenProject,
		private readonly kind: LookKind,
	) {
		const isLook = (item: TimelineItem) => item.effectFilePath !== undefined;
		this.items = new ItemsInSight(session, kind.track, isLook);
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
		const { session, kind, items } = this;
		const name = path.slice(path.lastIndexOf("/") + 1);
		const effectFilePath =
			kind.folder + datedName(name, effectContents.text(path));
		const look = { label, effectFilePath };
		const inSight = items.now;
		if (inSight)
			session.change((project) =>
				changeItem(project, inSight, (item) => ({ ...item, ...look })),
			);
		else {
			const clipId = session.takeId(kind.series);
			const filterIntensity = lastStrength.get(session) ?? 100;
			const added = { clipId, filterIntensity, ...look };
			session.change((project) => kind.add(project, added, session.chosenView));
			items.add(clipId);
		}
		if (kind.moves) await this.#play();
	}

	/** The item in sight goes back to what it was, and a new one away. */
	async takeBack(): Promise<void> {
		const { playback } = this.session;
		await playback.stopPreviewPlayback({ restorePlayhead: true });
		this.items.takeBack();
	}

	/** `isHeld`: by a finger that only the picture follows. */
	setStrength(intensity: number, { isHeld }: { isHeld: boolean }): void {
		const { session, items } = this;
		const view = session.chosenView;
		const clipId = items.now;
		const change = (project: ProjectState) =>
			setItemValues(project, clipId, { intensity }, view);
		if (isHeld) {
			session.touch(change);
			return;
		}
		lastStrength.set(session, intensity);
		session.change(change);
	}

	async #play(): Promise<void> {
		const { session, items } = this;
		const item = findItem(session.project.value, items.now)?.item;
		if (!item) return;
		const length = Math.min(playedSec, item.durationSec);
		await session.playback.playPreviewRange(item.startSec, length);
	}
}
