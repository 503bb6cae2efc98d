import { listLocalFiles } from "../platform/files/localFolders.ts";
import { clipsFolder } from "./clips/clipFiles.ts";
import type { ProjectState } from "./projectDocument.ts";

const counters = {
	clip: "nextClipId",
	overlay: "nextOverlayId",
	effect: "nextEffectId",
	filter: "nextFilterId",
	audio: "nextAudioId",
} as const;

export type IdSeries = keyof typeof counters;

/** What comes next in each series, by project: work for a film that was closed may still go on. */
const nextIn = new Map<string, Map<string, number>>();

/**
 * Gives out the ids and media versions of one open project. An undo takes the counters
 * of a project back, but the files of the undone edits are still there for a redo: no
 * number is given out twice, and none that lies on the device.
 */
export class ProjectIds {
	readonly #next: Map<string, number>;

	constructor(projectFolder: string, states: readonly ProjectState[] = []) {
		this.#next = nextIn.get(projectFolder) ?? new Map();
		nextIn.set(projectFolder, this.#next);
		for (const state of states)
			for (const series of Object.keys(counters) as IdSeries[])
				this.#raise(series, state[counters[series]]);
		const folder = clipsFolder(projectFolder);
		for (const path of listLocalFiles(folder)) {
			const [clipId = "", version] = path.slice(folder.length).split("/");
			const [series, number] = clipId.split("_");
			if (series) this.#raise(series, Number(number) + 1);
			this.#raise(clipId, Number(version) + 1);
		}
	}

	/** A new id such as "clip_7", and the project in which it is taken. */
	take<T extends ProjectState>(
		state: T,
		series: IdSeries,
	): [id: string, state: T] {
		const counter = counters[series];
		this.#raise(series, state[counter]);
		const number = this.#takeNumber(series);
		const id = `${series}_${number}`;
		// The media that it comes with are its version 0.
		this.#raise(id, 1);
		return [id, { ...state, [counter]: number + 1 }];
	}

	/** A number for other media of a clip. */
	takeVersion(clipId: string): number {
		return this.#takeNumber(clipId);
	}

	#takeNumber(name: string): number {
		const number = this.#next.get(name) ?? 0;
		this.#next.set(name, number + 1);
		return number;
	}

	#raise(name: string, next: number): void {
		if (next > (this.#next.get(name) ?? 0)) this.#next.set(name, next);
	}
}
