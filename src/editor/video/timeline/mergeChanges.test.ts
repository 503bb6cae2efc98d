/*
 * Checks the three-way merge of two projects that were both changed from the same base. Clips are
 * compared as id and start, which shows their order and that the main track was laid out again.
 */
import { expect, test } from "vitest";
import {
	changeItem,
	emptyProject,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import { newTimelineItem } from "../../../project/timelineItem.ts";
import { mergeChanges } from "./mergeChanges.ts";
import { withMainTrack } from "./tracks/mainTrack.ts";

const clip = (clipId: string, durationSec = 2) =>
	newTimelineItem({ clipId, label: clipId, startSec: 0, durationSec, fps: 25 });
const base = withMainTrack(emptyProject, [clip("a"), clip("b")]);

const clips = ({ videoClips }: ProjectState) =>
	videoClips.map(({ clipId, startSec }) => `${clipId}@${startSec}`).join(" ");

test("what a tool tries out and what arrives meanwhile both stay", () => {
	const mine = withMainTrack(
		{ ...base, isMuted: true },
		changeItem(base, "a", (item) => ({
			...item,
			durationSec: 1,
			canvasTransform: { ...item.canvasTransform, scale: 2 },
		})).videoClips,
	);
	const theirs = withMainTrack({ ...base, nextClipId: 9 }, [
		{ ...clip("a"), activeVersion: 3 },
		clip("new", 4),
		clip("b"),
	]);
	const merged = mergeChanges(mine, base, theirs);
	// Clip a keeps my length of 1 s, so the new clip starts at 1 and, being 4 s long, puts b at 5.
	expect(clips(merged)).toBe("a@0 new@1 b@5");
	expect(merged.videoClips[0]).toMatchObject({
		activeVersion: 3,
		canvasTransform: { scale: 2 },
	});
	expect([merged.isMuted, merged.nextClipId]).toEqual([true, 9]);
});

test("an item that either side deleted stays deleted, one that either added stays", () => {
	const mine = withMainTrack(base, [clip("b"), clip("mine")]);
	const theirs = withMainTrack(base, [clip("first"), clip("a")]);
	expect(clips(mergeChanges(mine, base, theirs))).toBe("first@0 mine@2");
	// With only one side changed, that very object comes back, not a copy.
	expect(mergeChanges(base, base, theirs)).toBe(theirs);
	expect(mergeChanges(mine, base, base)).toBe(mine);
});
