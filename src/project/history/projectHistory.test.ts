/*
 * Checks the functions behind the undo steps and the text of their file, with no browser needed.
 * Histories are built by pushing numbered snapshots, and `nextClipId` is the mark by which a step
 * is recognized. Where nothing changes, the functions give back the very history they were given,
 * so those checks use `toBe`.
 */
import { expect, test } from "vitest";
import {
	emptyProject,
	type ProjectDocument,
	snapshotProjectDocument,
} from "../projectDocument.ts";
import { projectDocumentToJson } from "../projectDocumentJson.ts";
import { newTimelineItem } from "../timelineItem.ts";
import {
	currentSnapshot,
	emptyProjectHistory,
	type ProjectHistory,
	pushSnapshot,
	stepHistory,
} from "./projectHistory.ts";
import {
	decodeProjectHistory,
	encodeProjectHistory,
} from "./projectHistoryFile.ts";

/**
 * Quotes and a line break in the label make sure that the indented text escapes them.
 */
const clip = newTimelineItem({
	clipId: "clip_0",
	label: 'a "quoted"\nlabel',
	startSec: 0,
	durationSec: 4,
	fps: 30,
	speedSegments: [
		{ sourceEndSec: 2, speed: 2 },
		{ sourceEndSec: 4, speed: 1 },
	],
});

/**
 * Each number makes a different document; equal ones would be dropped by `pushSnapshot`.
 */
const step = (number: number) =>
	snapshotProjectDocument(
		{ ...emptyProject, nextClipId: number, videoClips: [clip] },
		`edit ${number}`,
	);

const historyOf = (count: number) => {
	let history = emptyProjectHistory();
	for (let number = 1; number <= count; number++)
		history = pushSnapshot(history, step(number));
	return history;
};

const textOf = (history: ProjectHistory) =>
	Buffer.concat([...encodeProjectHistory(history)]).toString();

test("the history keeps fifty steps and drops what was undone", () => {
	let history = historyOf(51);
	expect(history.snapshots).toHaveLength(50);
	// Of 51 steps the oldest one falls out, so number 2 is first and number 51 stands at index 49.
	expect(history.snapshots[0]?.nextClipId).toBe(2);
	expect(history.historyIndex).toBe(49);

	history = stepHistory(stepHistory(history, -1), -1);
	expect(currentSnapshot(history)?.nextClipId).toBe(49);
	expect(pushSnapshot(history, step(49))).toBe(history);

	// Two undos led to index 47. The 48 steps up to there stay, the two after it go, and the new
	// one makes 49.
	history = pushSnapshot(history, step(99));
	expect(history.snapshots).toHaveLength(49);
	expect(currentSnapshot(history)?.nextClipId).toBe(99);
	expect(stepHistory(history, 1)).toBe(history);
});

test("an edit that only swaps the speeds of a ramp is a step of its own", () => {
	const history = historyOf(1);
	const slower = {
		...clip,
		speedSegments: [
			{ sourceEndSec: 2, speed: 1 },
			{ sourceEndSec: 4, speed: 2 },
		],
	};
	// Number and label stay the same, so only the order of the speeds can tell the two apart.
	const edited = pushSnapshot(history, { ...step(1), videoClips: [slower] });
	expect(edited.snapshots).toHaveLength(2);
});

test("the file is plain JSON with an indentation of two, and reads back", () => {
	const empty = emptyProjectHistory();
	expect(decodeProjectHistory(textOf(empty)).history).toEqual(empty);
	const history = historyOf(3);
	const text = textOf(history);
	const map = JSON.parse(text);
	expect(text).toBe(JSON.stringify(map, null, 2));
	expect(Object.keys(map)).toEqual([
		"version",
		"createdAt",
		"updatedAt",
		"snapshots",
		"historyIndex",
	]);
	expect(map.snapshots[2]).toEqual(
		projectDocumentToJson(history.snapshots[2] as ProjectDocument),
	);
	const { history: read, damages } = decodeProjectHistory(text);
	expect({ read, damages }).toEqual({ read: history, damages: [] });
	// Fifty steps of a long project would fill the memory if they shared nothing.
	const [first, second] = read.snapshots;
	// The decoder hands one map of known items to all steps, so equal clips become one object.
	expect(first?.videoClips[0]).toBe(second?.videoClips[0]);
});
