/*
 * Runs long chains of random edits over a small project and checks that each result can be played,
 * undone, redone and stored. The randomness comes from a seed, so a failure can be repeated from
 * the seed and edit number in its message. `randomEdit` picks an item and an edit, `faults` lists
 * the broken rules, and the test at the end ties both to the history. Projects are frozen on the
 * way, so that an edit writing into its input fails at once.
 */
import { expect, test } from "vitest";
import {
	currentSnapshot,
	emptyProjectHistory,
	pushSnapshot,
	stepHistory,
} from "../../../project/history/projectHistory.ts";
import {
	type ProjectState,
	snapshotProjectDocument,
	trackNames,
} from "../../../project/projectDocument.ts";
import {
	projectDocumentFromJson,
	projectDocumentToJson,
} from "../../../project/projectDocumentJson.ts";
import { projectDocumentEquals } from "../../../project/projectEquality.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { usedSourceSeconds } from "./clipSpeed.ts";
import { addEffectClip } from "./edits/addEffect.ts";
import { applyMotionToClip } from "./edits/changeSpeed.ts";
import { copyItem } from "./edits/copyItem.ts";
import { deleteItem } from "./edits/deleteItem.ts";
import { dropItem, moveItem } from "./edits/moveItem.ts";
import { replaceMedia } from "./edits/replaceMedia.ts";
import { setTransition } from "./edits/setTransition.ts";
import { cutAtPlayhead, splitItem } from "./edits/splitItem.ts";
import { trimItemEnd, trimItemStart } from "./edits/trimItem.ts";
import { keyframeablePropertiesOf } from "./keyframes/keyframeProperties.ts";
import { addKeyframeOfAll, keyframeTolerance } from "./keyframes/keyframes.ts";
import { followMainTrack } from "./linkedItems.ts";
import { mainTrackEnd } from "./mainTrack.ts";
import { item, project } from "./timelineFixtures.ts";

const sequences = 1000;
const editsInOne = 12;

/** Random numbers from 0 to 1 that a seed always gives in the same order. */
function randomNumbers(seed: number): () => number {
	let state = seed;
	return () => {
		// Stays a 32-bit integer, so that the sequence does not drift into rounded numbers.
		state = (state + 0x6d2b79f5) | 0;
		let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
		mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
		// Made unsigned and divided by 2 to the 32nd, the result is always below 1. An index taken
		// as `Math.floor(random() * length)` thus stays inside its list.
		return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
	};
}

const media = { contentDurationSec: 30 };
/**
 * Two of the clips are shorter than the longest random transition of almost 3 s, which puts the
 * limits on overlaps to the test.
 */
const start = project(
	{
		videoClips: [
			item("clip_0", 0, 5, { ...media, trimStartSec: 2 }),
			item("clip_1", 0, 1.7, media),
			item("clip_2", 0, 0.4, { ...media, speedFactor: 2 }),
		],
		textClips: [
			item("text_0", 1, 3, { overlayId: "text_0", contentDurationSec: 3600 }),
		],
		filterClips: [
			item("filter_0", 0, 4, {
				tuneValues: { hue: 3 },
				contentDurationSec: 99,
			}),
		],
		audioClips: [item("audio_0", 0.5, 6, { ...media, audioFilePath: "a.m4a" })],
		videoOverlayClips: [
			item("overlay_0", 2, 3, {
				...media,
				overlayId: "overlay_0",
				isVideoOverlay: true,
			}),
		],
	},
	{ canvasWidth: 1080, canvasHeight: 1920 },
);

function randomEdit(
	now: ProjectState,
	random: () => number,
	newId: string,
): ProjectState {
	const items = trackNames.flatMap((track) => now[track]);
	// Needs at least one item in the project. `faults` reports an empty video track, so a project
	// that passed has one.
	const any = items[Math.floor(random() * items.length)] as TimelineItem;
	const { clipId } = any;
	const view = {
		pixelsPerSecond: 5 + random() * 300,
		playheadSec: random() * 12,
	};
	// From -2 up to 12 s, so some targets lie before the start of the film.
	const to = random() * 14 - 2;
	const trim = random() < 0.5 ? trimItemStart : trimItemEnd;
	// Only the chosen edit runs and draws further numbers. Adding an edit or another draw changes
	// what every seed leads to.
	const edits: (() => ProjectState)[] = [
		() => {
			const cut = cutAtPlayhead(now, clipId, view);
			return cut ? splitItem(now, cut, { clipId: newId }) : now;
		},
		() => deleteItem(now, clipId),
		() => copyItem(now, clipId, newId),
		() => {
			const trimmed = trim(now, clipId, to, view).project;
			// Only a trim on the main track shifts what is linked to it. The item is looked up by
			// identity, which works because `any` was taken from `now` itself.
			return now.videoClips.includes(any)
				? followMainTrack(now, trimmed, clipId)
				: trimmed;
		},
		() => dropItem(now, moveItem(now, clipId, to, view), clipId),
		() =>
			applyMotionToClip(now, clipId, 0.25 + random() * 4, random(), random()),
		() => {
			// One time in five the transition is removed instead of set.
			const fade = { shaderPath: "f", durationSec: random() * 3, uniforms: {} };
			return setTransition(now, clipId, random() < 0.8 ? fade : undefined);
		},
		() => {
			const properties = keyframeablePropertiesOf(now, any);
			// Only the picked item is replaced. The time lies below its length, as
			// `addKeyframeOfAll` ignores times from the end onwards.
			return {
				...now,
				...Object.fromEntries(
					trackNames.map((track) => [
						track,
						now[track].map((it) =>
							it === any
								? addKeyframeOfAll(it, properties, random() * it.durationSec)
								: it,
						),
					]),
				),
			};
		},
		() =>
			replaceMedia(now, clipId, {
				version: 1,
				label: "new",
				fps: 25,
				durationSec: 0.5 + random() * 9,
				width: 640,
				height: 360,
				path: "new.mp4",
			}),
		() =>
			addEffectClip(
				now,
				{ clipId: newId, effectFilePath: "e", label: "e" },
				view,
			),
		() => ({ ...now, linkMode: !now.linkMode }),
	];
	return (edits[Math.floor(random() * edits.length)] as () => ProjectState)();
}

/** What is wrong with a project; nothing when it can be played as it is. */
function faults(now: ProjectState): string[] {
	// Collects all faults instead of stopping at the first, so that one message shows everything
	// an edit broke.
	const found: string[] = [];
	const check = (isRight: boolean, fault: string) => {
		if (!isRight) found.push(fault);
	};
	const ids = trackNames.flatMap((track) => now[track].map((it) => it.clipId));
	check(new Set(ids).size === ids.length, "an id is used twice");
	check(now.videoClips[0]?.startSec === 0, "the video does not start at 0");
	now.videoClips.forEach((clip, at) => {
		const next = now.videoClips[at + 1];
		if (!next) return;
		// Negative for a gap, positive where two clips run at once. A clip from 0 to 5 s whose
		// successor starts at 4 gives 1, which needs a transition of at least 1 s.
		const overlap = itemEndSec(clip) - next.startSec;
		const longest = clip.transition?.durationSec ?? 0;
		check(overlap > -1e-9, `a gap after ${clip.clipId}`);
		check(overlap < longest + 1e-9, `an overlap after ${clip.clipId}`);
		// Two long transitions around a short clip could otherwise make the outer clips meet.
		const third = now.videoClips[at + 2];
		check(
			!third || third.startSec > itemEndSec(clip) - 1e-9,
			`three clips at once after ${clip.clipId}`,
		);
	});
	const end = mainTrackEnd(now);
	// Filters and effects may not run on after the last picture of the main track.
	for (const it of [...now.filterClips, ...now.effectClips])
		check(itemEndSec(it) < end + 1e-9, `${it.clipId} outlasts the video`);
	// Items of these tracks are excused from the check against the bounds of their source.
	const hasNoFirstFrame = ["textClips", "filterClips", "effectClips"];
	const mayKeepLaterKeyframes = ["filterClips"];
	for (const track of trackNames)
		for (const it of now[track]) {
			const sourceEnd = it.trimStartSec + usedSourceSeconds(it);
			check(it.durationSec > 0, `${it.clipId} has no length`);
			check(it.startSec >= 0, `${it.clipId} starts too early`);
			check(
				hasNoFirstFrame.includes(track) ||
					(it.trimStartSec > -1e-9 && sourceEnd < it.contentDurationSec + 1e-6),
				`${it.clipId} goes beyond its source`,
			);
			const times = it.keyframeTimes;
			const last = times.at(-1) ?? 0;
			// Strictly ascending, so two keyframes at the same time count as a fault too.
			check(
				times.every((time, i) => i === 0 || time > (times[i - 1] ?? 0)),
				`${it.clipId} has keyframes out of order`,
			);
			// The tolerance matches `remapKeyframes`, which keeps keyframes that far past the end.
			check(
				last <= it.durationSec + keyframeTolerance ||
					mayKeepLaterKeyframes.includes(track),
				`${it.clipId} has keyframes past its end`,
			);
		}
	return found;
}

function freeze<T>(value: T): T {
	// Skipping what is frozen already saves walking through parts that an edit took over
	// unchanged. It is only right because whatever is frozen here is frozen all the way down.
	if (typeof value === "object" && value !== null && !Object.isFrozen(value)) {
		Object.freeze(value);
		Object.values(value).forEach(freeze);
	}
	return value;
}

test("any sequence of edits leaves a sound project, and undo gives each one back", () => {
	for (let seed = 1; seed <= sequences; seed++) {
		const random = randomNumbers(seed);
		// The untouched project is the first snapshot, so the first edit has something to go back
		// to.
		let history = pushSnapshot(
			emptyProjectHistory(),
			snapshotProjectDocument(freeze(start)),
		);
		for (let edit = 0; edit < editsInOne; edit++) {
			const before = currentSnapshot(history) as ProjectState;
			// The ids begin at `clip_10`, clear of those in the starting project, and differ for
			// each edit of a sequence.
			const after = freeze(randomEdit(before, random, `clip_${edit + 10}`));
			const fault = faults(after);
			if (fault.length)
				expect.fail(`seed ${seed}, edit ${edit}: ${fault.join(", ")}`);
			const edited = pushSnapshot(history, snapshotProjectDocument(after));
			// When `pushSnapshot` gives back the same history there is no new step, and undoing
			// would go back too far.
			if (edited !== history) {
				const undone = stepHistory(edited, -1);
				// Undo must give back the very same object, while redo is compared by content.
				expect(currentSnapshot(undone)).toBe(before);
				const redone = currentSnapshot(stepHistory(undone, 1));
				expect(redone && projectDocumentEquals(redone, after)).toBe(true);
			}
			// One time in five the next edit starts from the undone state, so that edits made
			// after an undo are covered as well.
			history = random() < 0.2 ? stepHistory(edited, -1) : edited;
		}
		const last = currentSnapshot(history);
		// Goes through real JSON text, so that anything that JSON cannot hold shows up as a
		// difference after loading.
		const stored = JSON.stringify(last && projectDocumentToJson(last));
		expect(projectDocumentFromJson(JSON.parse(stored))).toEqual(last);
	}
});
