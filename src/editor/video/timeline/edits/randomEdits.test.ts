/*
 * Runs random chains of edits on one prepared film and checks after each edit that the film has no
 * faults and that undo and redo work. A seed fixes every draw, so a failure can be repeated from
 * the film number and the list of edits in its message. Films are deeply frozen before they enter
 * the history, and an edit has to return a new one. At the end of a chain the film is also written
 * to JSON and read back.
 */
import { expect, test } from "vitest";
import {
	currentSnapshot,
	emptyProjectHistory,
	pushSnapshot,
	stepHistory,
} from "../../../../project/history/projectHistory.ts";
import {
	changeItem,
	type ProjectState,
	snapshotProjectDocument,
	trackNames,
} from "../../../../project/projectDocument.ts";
import {
	projectDocumentFromJson,
	projectDocumentToJson,
} from "../../../../project/projectDocumentJson.ts";
import { projectDocumentEquals } from "../../../../project/projectEquality.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { joinCaption, splitCaption } from "../captions/editCaptions.ts";
import { followOverlays } from "../captions/overlayVoice.ts";
import { withCaptions } from "../captions/withCaptions.ts";
import { faultsOf } from "../filmFaults.testing.ts";
import { followMainTrack } from "../goesAlong/followMainTrack.ts";
import { keyframeablePropertiesOf } from "../keyframes/keyframeProperties.ts";
import { addKeyframeOfAll } from "../keyframes/keyframes.ts";
import { deleteKeyframeAtPlayhead } from "../keyframes/keyframesAtPlayhead.ts";
import { setItemValues } from "../keyframes/valuesAtPlayhead.ts";
import { item, project } from "../timelineFixtures.ts";
import { mainTrackEnd } from "../tracks/mainTrack.ts";
import { timelineTotalDuration } from "../tracks/timelineLength.ts";
import { addEffectClip } from "./addEffect.ts";
import { addFilterClip } from "./addFilter.ts";
import { withFormat } from "./canvasFormat.ts";
import { applyMotionToClip } from "./changeSpeed.ts";
import { copyItem } from "./copyItem.ts";
import { deleteItem } from "./deleteItem.ts";
import { moveCaption } from "./moveCaption.ts";
import { dropItem, moveItem } from "./moveItem.ts";
import { replaceMedia, replacePicture } from "./replaceMedia.ts";
import { setTransition } from "./setTransition.ts";
import { cutAtPlayhead, splitItem } from "./splitItem.ts";
import { trimItemEnd, trimItemStart } from "./trimItem.ts";

/** More of them, for whoever looks for rare faults: `RANDOM_FILMS=50000 npx vitest run ...`. */
const films = Number(process.env.RANDOM_FILMS ?? 1000);
const editsInOne = 12;

/** Random numbers from 0 to 1 that a seed always gives in the same order. */
function randomNumbers(seed: number): () => number {
	// Each call moves this state on by a fixed step, and `| 0` wraps it to 32 bits. The order of
	// calls therefore decides who gets which number: one more draw anywhere changes the rest of
	// that chain.
	let state = seed;
	return () => {
		state = (state + 0x6d2b79f5) | 0;
		// `Math.imul` keeps the low 32 bits exactly, where a plain product could lose them to
		// rounding.
		let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
		mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
		// `>>> 0` makes the number unsigned before the division. The largest result stays just
		// below 1, so an index made with `Math.floor(random() * length)` stays in a list that
		// isn't empty.
		return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
	};
}

const media = { contentDurationSec: 30 };
const endless = { contentDurationSec: 3600 };
const fade = { shaderPath: "f", durationSec: 1, uniforms: {} };
/**
 * Captions are laid over the finished base film, first for a main clip, then for the video
 * overlay. The last line of `clip_1` runs from 2.5 to 3.5 although the clip is 2.7 long, so a
 * caption that outlasts its clip is there from the start. `nextOverlayId` is 9 since ids up to 8
 * are taken.
 */
const start = [
	{ clipId: "clip_1", captionsId: "overlay_7", lines: [0.2, 1.4, 2.5] },
	{ clipId: "overlay_0", captionsId: "overlay_8", lines: [0.5, 2] },
].reduce(
	(film, { clipId, captionsId, lines }) =>
		withCaptions(film, {
			...{ clipId, captionsId, style: "s.json", label: "", aspect: 4 },
			lines: lines.map((startSec) => ({
				startSec,
				endSec: startSec + 1,
				text: "two words",
				wordTimes: [startSec, startSec + 0.5],
			})),
		}),
	project(
		{
			videoClips: [
				item("clip_0", 0, 5, { ...media, trimStartSec: 2, transition: fade }),
				item("clip_1", 0, 2.7, media),
				item("clip_2", 0, 0.4, { ...media, speedFactor: 2 }),
			],
			textClips: [item("text_0", 1, 3, { overlayId: "text_0", ...endless })],
			filterClips: [
				item("filter_0", 0, 4, { tuneValues: { hue: 3 }, ...endless }),
			],
			audioClips: [
				item("audio_0", 0.5, 6, { ...media, audioFilePath: "a.m4a" }),
			],
			videoOverlayClips: [
				item("overlay_0", 2, 3, {
					...media,
					overlayId: "overlay_0",
					isVideoOverlay: true,
				}),
			],
		},
		{ canvasWidth: 1080, canvasHeight: 1920, nextOverlayId: 9 },
	),
);

type Edit = (film: ProjectState) => ProjectState;

/** What hands do to one item, or to all of a film, as an open editor does it. */
function randomEdit(
	film: ProjectState,
	random: () => number,
	newId: string,
): [name: string, edit: Edit] {
	// Picks among items, not tracks, so a track with many items is hit more often. The list isn't
	// empty because `deleteItem` keeps the last main clip.
	const items = trackNames.flatMap((track) => film[track]);
	const any = items[Math.floor(random() * items.length)] as TimelineItem;
	const { clipId, captionCues = [] } = any;
	const view = {
		pixelsPerSecond: 5 + random() * 300,
		playheadSec: random() * 12,
	};
	// From -2 up to 12, so that drags also go before the start of the film and past its end.
	const to = random() * 14 - 2;
	const share = random();
	// Without captions the index is 0 and the result undefined. The number is drawn all the same,
	// so the draws after it keep their order.
	const caption = captionCues[Math.floor(random() * captionCues.length)];
	const folded = { isGroupCollapsed: random() < 0.5 };
	const inItem = random() * any.durationSec;
	const trimmed =
		(trim: typeof trimItemEnd): Edit =>
		(now) => {
			const { project } = trim(now, clipId, to, view, folded);
			// A main clip takes along what lies on it, while any other item is dropped into its
			// lane. The lookup compares objects, so it needs the very film from which `any` was
			// picked.
			return now.videoClips.includes(any)
				? followMainTrack(now, project, clipId)
				: dropItem(now, { project, overlaps: false }, clipId);
		};
	// Most draws are made before the choice, and the edits just use them. The change of speed
	// draws its end and start fractions itself when it runs, in no set order, so the start may lie
	// behind the end.
	const edits: Record<string, Edit> = {
		cut: (now) => {
			// There may be no cut at the playhead, and then the film stays as it is.
			const cut = cutAtPlayhead(now, clipId, view);
			return cut ? splitItem(now, cut, { clipId: newId }) : now;
		},
		delete: (now) => deleteItem(now, clipId),
		copy: (now) => copyItem(now, clipId, newId),
		"trim the start": trimmed(trimItemStart),
		"trim the end": trimmed(trimItemEnd),
		move: (now) => {
			const moved = moveItem(now, clipId, to, view, folded);
			return dropItem(now, moved, clipId);
		},
		"change the speed": (now) =>
			applyMotionToClip(now, clipId, 0.25 + share * 4, random(), random()),
		"change the transition": (now) =>
			setTransition(
				now,
				clipId,
				share < 0.8 ? { ...fade, durationSec: share * 4 } : undefined,
			),
		"add a keyframe": (now) =>
			changeItem(now, clipId, (it) =>
				addKeyframeOfAll(it, keyframeablePropertiesOf(now, it), inItem),
			),
		"set a value": (now) => {
			// Some items have no property that takes keyframes, and for them this edit does
			// nothing.
			const [property] = keyframeablePropertiesOf(now, any);
			return property
				? setItemValues(now, clipId, { [property]: 100 * share }, view)
				: now;
		},
		"delete a keyframe": (now) => deleteKeyframeAtPlayhead(now, clipId, view),
		// The new media last from 0.5 to 9.5 seconds, so they can be shorter than the item that
		// shows them.
		replace: (now) =>
			replaceMedia(now, clipId, {
				...{ version: 1, label: "new", fps: 25, width: 640, height: 360 },
				durationSec: 0.5 + share * 9,
				path: "new.mp4",
			}),
		"show a photo": (now) =>
			replacePicture(now, clipId, {
				...{ version: 1, label: "new", width: 640, height: 360 },
				path: "new.png",
			}),
		"add an effect": (now) =>
			addEffectClip(
				now,
				{ clipId: newId, effectFilePath: "e", label: "e" },
				view,
			),
		"add a filter": (now) =>
			addFilterClip(now, { clipId: newId, tuneValues: {}, label: "" }, view),
		"link or free": (now) => ({ ...now, linkMode: !now.linkMode }),
		"change the format": (now) =>
			withFormat(now, share < 0.5 ? "oneOne" : "nineSixteen"),
		"move a caption": (now) =>
			caption
				? moveCaption(now, clipId, caption.overlayId, to, view).project
				: now,
		"cut a caption": (now) =>
			changeItem(now, clipId, (it) =>
				caption ? splitCaption(it, caption.overlayId, 4) : it,
			),
		"join captions": (now) =>
			changeItem(now, clipId, (it) =>
				caption ? joinCaption(it, caption.overlayId) : it,
			),
	};
	const names = Object.keys(edits);
	const name = names[Math.floor(random() * names.length)] as string;
	// The test reads the clip's id back from the end of this name, so the brackets have to stay.
	return [`${name} (${clipId})`, edits[name] as Edit];
}

function freeze<T>(value: T): T {
	// An object that is frozen already is skipped with all it holds. That saves walking through
	// the parts an edit took over from the film before.
	if (typeof value === "object" && value !== null && !Object.isFrozen(value)) {
		// Modules run in strict mode, so an edit that writes into its input throws here instead of
		// quietly changing older snapshots.
		Object.freeze(value);
		Object.values(value).forEach(freeze);
	}
	return value;
}

/** How long the film goes on without pictures. */
const blackSec = (film: ProjectState) =>
	timelineTotalDuration(film) - mainTrackEnd(film);

const lengthChange = (before: ProjectState, after: ProjectState) =>
	Math.abs(mainTrackEnd(after) - mainTrackEnd(before));

test("any sequence of edits leaves a film that can be played, and undo gives each one back", () => {
	for (let seed = 1; seed <= films; seed++) {
		const random = randomNumbers(seed);
		const done: string[] = [];
		let history = pushSnapshot(
			emptyProjectHistory(),
			snapshotProjectDocument(freeze(start)),
		);
		for (let number = 0; number < editsInOne; number++) {
			const before = currentSnapshot(history) as ProjectState;
			// New ids start at `clip_10`, clear of those in the first film, and the number rises
			// with each edit, so none comes twice in a chain.
			const [name, edit] = randomEdit(before, random, `clip_${number + 10}`);
			done.push(name);
			// `followOverlays` runs after each edit and needs the film before it as well.
			const after = freeze(followOverlays(before, edit(before)));
			const faults = faultsOf(after);
			// With its brackets `(clip_1)` doesn't match an edit of `clip_10`.
			const isOfClip = before.videoClips.some(({ clipId }) =>
				name.endsWith(`(${clipId})`),
			);
			// Text or sound may outlast the video when it is edited itself. An edit of a main
			// clip, though, must not open such a gap where there was none; 1e-6 leaves room for
			// rounding.
			if (isOfClip && !blackSec(before) && blackSec(after) > 1e-6)
				faults.push("the film ends in black");
			if (name.startsWith("cut (") && lengthChange(before, after) > 1e-6)
				faults.push("a cut changes the film's length");
			if (faults.length)
				expect.fail(
					`film ${seed}: ${faults.join(", ")} after ${done.join(", ")}`,
				);
			const edited = pushSnapshot(history, snapshotProjectDocument(after));
			// An edit without effect adds no snapshot, and then there is no step of its own to
			// undo.
			if (edited !== history) {
				const undone = stepHistory(edited, -1);
				// Undo has to give back the same object, while redo is compared by content.
				expect(currentSnapshot(undone)).toBe(before);
				const redone = currentSnapshot(stepHistory(undone, 1));
				expect(redone && projectDocumentEquals(redone, after)).toBe(true);
			}
			// About one edit in five is taken back, so later ones also start from an undone state.
			// If the edit had no effect, this step goes back to an earlier one.
			const isTakenBack = random() < 0.2;
			if (isTakenBack) done.push("undo");
			history = isTakenBack ? stepHistory(edited, -1) : edited;
		}
		const last = currentSnapshot(history);
		// Goes through real text, since fields that are undefined vanish there; `toEqual` treats
		// them as absent.
		const stored = JSON.stringify(last && projectDocumentToJson(last));
		expect(projectDocumentFromJson(JSON.parse(stored))).toEqual(last);
	}
});
