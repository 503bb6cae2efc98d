/*
 * Checks when captions at the foot of the film give way to a title, and that they return to the
 * foot after a change of format.
 */
import { expect, test } from "vitest";
import { findItem } from "../../../../project/projectDocument.ts";
import { withFormat } from "../edits/canvasFormat.ts";
import { item, project } from "../timelineFixtures.ts";
import { atFoot } from "./captionsPlace.ts";
import { raisedAt, raisedCaption } from "./raisedCaptions.ts";

const foot = atFoot(0.15);
const title = item("title", 0, 3, {
	box: { posX: 0.25, posY: 0.7, sizeW: 0.5, sizeH: 0.2, rotation: 0 },
});
const cue = (offsetStartSec: number, offsetEndSec: number) => ({
	overlayId: `cue_${offsetStartSec}`,
	text: "Hello",
	offsetStartSec,
	offsetEndSec,
});
/**
 * Beginning at 1, the cues are seen from 1 to 4 and from 5 to 7; the title is gone at 3, so it
 * meets just the first.
 */
const captions = item("captions", 1, 9, {
	box: foot,
	captionCues: [cue(0, 3), cue(4, 6)],
});
const film = project({ textClips: [title, captions] });

test("a caption goes up above a text, for as long as that is seen", () => {
	const raised = raisedCaption(foot, film, [1, 4]);
	expect(raised).toEqual({ ...foot, posY: expect.any(Number) });
	expect(raised.posY + raised.sizeH).toBeLessThan(0.72);
	expect(raised.posY).toBeGreaterThan(0.5);
	// The title has ended by 3.5, but the cue keeps one height for its whole span instead of
	// dropping halfway.
	expect(raisedAt(captions, foot, film, 3.5)).toEqual(raised);
	expect(raisedAt(captions, foot, film, 5.5)).toEqual(foot);
});

test("captions stay where the user has put them", () => {
	// This box still covers part of the title, yet it is no longer at the foot.
	const put = { ...foot, posY: 0.72 };
	expect(raisedCaption(put, film, [1, 4])).toEqual(put);
});

test("captions stay at the foot of a film that gets another format", () => {
	const wide = { ...film, canvasWidth: 1920, canvasHeight: 1080 };
	const upright = withFormat(wide, "nineSixteen");
	const box = findItem(upright, "captions")?.item.box;
	expect(box?.sizeH).toBeLessThan(0.06);
	expect((box?.posY ?? 0) + (box?.sizeH ?? 0)).toBeCloseTo(0.95);
});
