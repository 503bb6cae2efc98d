import { trimItemEnd } from "../src/editor/video/timeline/edits/trimItem.ts";
import { followMainTrack } from "../src/editor/video/timeline/goesAlong/followMainTrack.ts";
import { withMainTrack } from "../src/editor/video/timeline/tracks/mainTrack.ts";
import {
	forgetNotedChanges,
	noteChange,
} from "../src/project/history/notedChanges.ts";
import {
	emptyProjectHistory,
	pushSnapshot,
} from "../src/project/history/projectHistory.ts";
import {
	emptyProject,
	type ProjectState,
	snapshotProjectDocument,
} from "../src/project/projectDocument.ts";
import { newTimelineItem } from "../src/project/timelineItem.ts";
import type { Bench } from "./bench.ts";

const hundredItems = (kind: string) =>
	Array.from({ length: 100 }, (_, index) =>
		newTimelineItem({
			clipId: `${kind}_${index}`,
			label: `${kind} ${index}`,
			overlayId: kind === "text" ? `text_${index}` : undefined,
			startSec: index * 2,
			durationSec: 2,
			contentDurationSec: 10,
			fps: 30,
			keyframeTimes: [0, 1],
			keyframes: {
				opacity: [
					{ t: 0, v: 100 },
					{ t: 1, v: 40, e: "easeInSine" },
				],
			},
		}),
	);

/** Median time of one run, each on a timeline of its own. */
function medianOf(run: (round: number) => unknown): number {
	const times = Array.from({ length: 300 }, (_, round) => {
		const began = performance.now();
		for (let repeat = 0; repeat < 5; repeat++) run(round * 5 + repeat);
		return (performance.now() - began) / 5;
	});
	return times.sort((a, b) => a - b)[150] as number;
}

/**
 * The dearest edit there is: the first of 100 clips gets another length, so that all
 * others move, with the 200 texts and filters on them, and the result becomes an undo
 * step, noted in case the page ends. Its file is written after the frame that shows it.
 */
export default async function (bench: Bench) {
	const project: ProjectState = withMainTrack(
		{
			...emptyProject,
			linkMode: true,
			textClips: hundredItems("text"),
			filterClips: hundredItems("filter"),
		},
		hundredItems("clip"),
	);
	const view = { pixelsPerSecond: 50, playheadSec: 0 };
	let history = pushSnapshot(
		emptyProjectHistory(),
		snapshotProjectDocument(project),
	);
	await forgetNotedChanges("bench");
	const edit = (round: number) => {
		const end = 3 + (round % 300) / 50;
		const trimmed = trimItemEnd(project, "clip_0", end, view).project;
		return followMainTrack(project, trimmed, "clip_0");
	};
	const clone = medianOf(() => structuredClone(project));
	const edited = medianOf((round) => {
		const document = snapshotProjectDocument(edit(round));
		history = pushSnapshot(history, document);
		void noteChange("bench", round + 1, { step: document });
	});
	await forgetNotedChanges("bench");
	const [last, moved] = [project, edit(0)].map((it) => it.textClips.at(-1));
	if (history.snapshots.length < 50 || last?.startSec === moved?.startSec)
		throw new Error("This measured no edit");
	bench.report("edit-300", edited / clone, "ratio");
}
