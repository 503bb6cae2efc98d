/*
 * Checks where a heard film is found again after edits. Each case applies its edits in turn and
 * keeps a snapshot after each, with its label. From these steps `HeardFilm` learns which films
 * were made of the heard one, and the last state is then searched for clips that show them.
 */
import { expect, test } from "vitest";
import type { VideoInfo } from "../../../../project/clips/videoInfo.ts";
import {
	type ProjectDocument,
	type ProjectState,
	snapshotProjectDocument,
} from "../../../../project/projectDocument.ts";
import { adoptVersion } from "../../timeline/edits/adoptVersion.ts";
import { cutAround } from "../../timeline/edits/cutAround.ts";
import { deleteItem } from "../../timeline/edits/deleteItem.ts";
import { replaceMedia } from "../../timeline/edits/replaceMedia.ts";
import { trimItemStart } from "../../timeline/edits/trimItem.ts";
import { item, project, view } from "../../timeline/timelineFixtures.ts";
import { HeardFilm } from "./heardFilm.ts";

/**
 * "a" and "copy" share the heard film, but only "a" is asked for. "copy" must not turn up: it was
 * there before any work, so it doesn't count as a new clip.
 */
const film = project({
	videoClips: [
		item("before", 0, 4),
		item("a", 0, 20, { contentDurationSec: 20 }),
		item("copy", 0, 20, { contentDurationSec: 20 }),
	],
});

/** Copies have the film of the clip that they were made of. */
const filmOf = ({
	clipId,
	activeVersion,
}: {
	clipId: string;
	activeVersion: number;
}) =>
	activeVersion || clipId === "before" ? `${clipId} ${activeVersion}` : "heard";

/**
 * The label matters: only steps that begin with "process " are followed.
 */
type Edit = [label: string, change: (film: ProjectState) => ProjectState];

const infoOf = (durationSec: number) =>
	({ durationSec, fps: 30, realWidth: 0, realHeight: 0 }) as VideoInfo;

const trim: Edit = [
	"trim",
	(film) => trimItemStart(film, "a", 6, view).project,
];
const work = (part?: [number, number]): Edit => [
	"process a v1",
	(film) => {
		// What lies around the part becomes clips of their own that still show the heard film, so
		// they are found at 0, while a film made of [5, 13] begins at 5.
		const rests = ["rest1", "rest2"].map((clipId) => ({ clipId, path: "" }));
		const cut = part ? cutAround(film, "a", part, rests as never) : film;
		const seconds = part ? part[1] - part[0] : 20;
		return adoptVersion(cut, {
			...{ clipId: "a", version: 1, path: "", part },
			info: infoOf(seconds),
		});
	},
];

test.each<[string, Edit[], Record<string, number>]>([
	["as it was", [], { a: 0 }],
	["drawn anew", [work()], { a: 0 }],
	["of which a trimmed part was drawn anew", [trim, work([2, 20])], { a: 2 }],
	[
		"of which the middle was filmed anew, and the rest stays",
		[work([5, 13])],
		{ rest1: 0, a: 5, rest2: 0 },
	],
	[
		"that was replaced by another one",
		[
			[
				"replace video a",
				(film) =>
					replaceMedia(film, "a", {
						...{ version: 1, label: "other", path: "", fps: 30 },
						...{ durationSec: 20, width: 0, height: 0 },
					}),
			],
		],
		{},
	],
	["that was deleted", [["delete", (film) => deleteItem(film, "a")]], {}],
])("finds a film %s", (_, edits, expected) => {
	// The first step has no label and serves as the state before the first edit.
	const steps: ProjectDocument[] = [snapshotProjectDocument(film)];
	for (const [label, change] of edits)
		steps.push(
			snapshotProjectDocument(change(steps.at(-1) as ProjectState), label),
		);
	// Just the heard film is known at first; where the others begin has to come from the steps.
	const heard = new HeardFilm(
		{ clipIds: ["a"], begins: { heard: 0 } },
		steps,
		filmOf,
	);
	const found = heard.in(steps.at(-1) as ProjectState);
	expect(
		Object.fromEntries(
			found.map(({ clip, beginSec }) => [clip.clipId, beginSec]),
		),
	).toEqual(expected);
});
