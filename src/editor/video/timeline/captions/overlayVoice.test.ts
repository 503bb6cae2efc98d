/*
 * Checks that captions made for a video over the film stay tied to it in time and place. The
 * shared project has a film clip and one overlay from 2 to 8 seconds, and both get the same two
 * spoken lines. Edits run through change, which hands followOverlays the project before and after,
 * and the resulting spans and boxes are compared. For turned or keyframed videos, placeOn
 * expresses the captions' place in the video's own frame, so that one expected value fits each
 * pose.
 */
import { expect, test } from "vitest";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import type { OverlayPlacement } from "../../../../project/timelineItem.ts";
import { deleteItem } from "../edits/deleteItem.ts";
import { splitItem } from "../edits/splitItem.ts";
import { item, project, spans } from "../timelineFixtures.ts";
import { carriedBySpeaker, wayWithSpeaker } from "./movingSpeaker.ts";
import { followOverlays, overlayHeardIn } from "./overlayVoice.ts";
import { withCaptions } from "./withCaptions.ts";

const box = { posX: 0.1, posY: 0.2, sizeW: 0.4, sizeH: 0.4, rotation: 0 };
const media = { contentDurationSec: 10, isVideoOverlay: true, box };

const film = project(
	{
		videoClips: [item("clip_0", 0, 10, { contentDurationSec: 10 })],
		videoOverlayClips: [item("overlay_1", 2, 6, media)],
	},
	{ canvasWidth: 900, canvasHeight: 1600, nextOverlayId: 2 },
);

const speak = (project: ProjectState, captionsId: string, clipId: string) =>
	withCaptions(project, {
		captionsId,
		clipId,
		lines: [
			{ startSec: 1, endSec: 2, text: "one", wordTimes: [1] },
			{ startSec: 4, endSec: 5, text: "two", wordTimes: [4] },
		],
		style: "",
		aspect: 4,
		label: "",
	});

/**
 * The lines run from 1 to 5 seconds of each clip. The overlay begins at 2, so its captions stand
 * at 3 to 7 in the film.
 */
const both = speak(
	speak(film, "overlay_2", "clip_0"),
	"overlay_3",
	"overlay_1",
);

const change = (edit: (project: ProjectState) => ProjectState) =>
	followOverlays(both, edit(both));

test("captions of a video over the film stand in it, beside those of the film", () => {
	expect(spans(both.textClips)).toEqual({
		overlay_2: [1, 5],
		overlay_3: [3, 7],
	});
	const [ofFilm, ofOverlay] = both.textClips;
	// These captions begin at 1, before the overlay does at 2, so they cannot be taken for its
	// voice.
	expect(ofFilm && overlayHeardIn(ofFilm, both)).toBeUndefined();
	const { posX = 0, posY = 0, sizeW = 1, sizeH = 1 } = ofOverlay?.box ?? {};
	expect(posX).toBeGreaterThan(0.1);
	expect(posX + sizeW).toBeLessThan(0.5);
	// The overlay reaches from 0.2 to 0.6 down the canvas, so its captions must lie wholly in its
	// lower half.
	expect(posY).toBeGreaterThan(0.4);
	expect(posY + sizeH).toBeLessThan(0.6);
	// Each takes only the place of its own.
	const again = speak(both, "overlay_4", "overlay_1");
	expect(again.textClips.map(({ clipId }) => clipId)).toEqual([
		"overlay_2",
		"overlay_4",
	]);
});

test("they go where their video goes, and with it", () => {
	const moved = change((project) => ({
		...project,
		videoOverlayClips: project.videoOverlayClips.map((overlay) => ({
			...overlay,
			startSec: 3,
			box: { ...box, posX: 0.5 },
		})),
	}));
	expect(spans(moved.textClips)).toEqual({
		overlay_2: [1, 5],
		overlay_3: [4, 8],
	});
	const [, captions] = moved.textClips;
	// The speaker is found by place as well as time, so this also shows that the box went along to
	// the right.
	expect(captions && overlayHeardIn(captions, moved)?.clipId).toBe("overlay_1");

	const cut = change((project) =>
		splitItem(
			project,
			{ clipId: "overlay_1", cutSec: 3 },
			{ clipId: "overlay_9" },
		),
	);
	expect(spans(cut.textClips)).toEqual({
		overlay_2: [1, 5],
		overlay_3: [3, 5],
		overlay_4: [5, 7],
	});
	// followOverlays finds no clip with the old id any more and removes the captions, while those
	// of the film stay.
	const without = change((project) => deleteItem(project, "overlay_1"));
	expect(spans(without.textClips)).toEqual({ overlay_2: [1, 5] });
});

/** Across and down from the middle of their video, in its own frame, in thousandths of its height. */
function placeOn(overlay: OverlayPlacement, box: OverlayPlacement) {
	// Positions are parts of the canvas width or height. Across must be scaled to the unit of down
	// before the two can be mixed in a rotation.
	const wide = 900 / 1600;
	const x = box.posX + box.sizeW / 2 - overlay.posX - overlay.sizeW / 2;
	const y = box.posY + box.sizeH / 2 - overlay.posY - overlay.sizeH / 2;
	const [cos, sin] = [Math.cos(overlay.rotation), Math.sin(overlay.rotation)];
	// This turns the distance back by the video's own angle. Adding 0 after rounding makes a
	// negative zero a plain one, which toEqual would otherwise tell apart.
	return [
		(x * wide * cos + y * sin) / overlay.sizeH,
		(y * cos - x * wide * sin) / overlay.sizeH,
		box.rotation - overlay.rotation,
	].map((part) => Math.round(1000 * part) + 0);
}

test("they stand at its foot also while it is turned or keyframes move it", () => {
	// Should the captions be missing, the video's own box gives a distance of 0, and the check of
	// the foot below fails.
	const captionsBox = (project: ProjectState) =>
		project.textClips.find(({ clipId }) => clipId === "overlay_3")?.box ?? box;
	const foot = placeOn(box, captionsBox(both));
	expect(foot[1]).toBeGreaterThan(300);

	const turned = { ...box, posX: 0.3, rotation: Math.PI / 2 };
	const withBox = (now: OverlayPlacement) => (project: ProjectState) => ({
		...project,
		videoOverlayClips: project.videoOverlayClips.map((overlay) => ({
			...overlay,
			box: now,
		})),
	});
	expect(placeOn(turned, captionsBox(change(withBox(turned))))).toEqual(foot);
	// Captions made on a video that is already turned must land where those land that were turned
	// along with it.
	const spoken = speak(withBox(turned)(film), "overlay_3", "overlay_1");
	expect(placeOn(turned, captionsBox(spoken))).toEqual(foot);

	const keyframes = {
		posX: [
			{ t: 0, v: 0.1 },
			{ t: 4, v: 0.5 },
		],
		rotation: [
			{ t: 0, v: 0 },
			{ t: 4, v: Math.PI },
		],
	};
	const moving = change((project) => ({
		...project,
		videoOverlayClips: project.videoOverlayClips.map((overlay) => ({
			...overlay,
			keyframes,
		})),
	}));
	const [, captions = item("none", 0, 1)] = moving.textClips;
	// One second in steps of a thirtieth gives 31 points, so indices 0, 15 and 30 stand for 4, 4.5
	// and 5 seconds.
	const way = wayWithSpeaker(captions, moving, [4, 5]);
	for (const at of [0, 15, 30]) {
		const now = Object.fromEntries(
			Object.entries(way ?? {}).map(([side, points]) => [side, points[at]?.v]),
		) as unknown as OverlayPlacement;
		// Keyframe times count from the start of the overlay at 2 and span 4 seconds. At 4 the
		// share is (4 - 2) / 4 = 0.5, which puts posX at 0.3 and the rotation at a quarter turn.
		const share = (4 + at / 30 - 2) / 4;
		const seen = {
			...box,
			posX: 0.1 + 0.4 * share,
			rotation: Math.PI * share,
		};
		expect(placeOn(seen, now)).toEqual(foot);
	}
	// What a finger puts somewhere is seen there.
	const when = { timeSec: 4.5 };
	const seen = carriedBySpeaker(captions, captions.box, moving, when);
	const back = carriedBySpeaker(captions, seen, moving, {
		...when,
		isBack: true,
	});
	expect(back.posX).toBeCloseTo(captions.box.posX);
	expect(back.posY).toBeCloseTo(captions.box.posY);
});
